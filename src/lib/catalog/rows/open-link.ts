import { goto } from '$app/navigation';
import { parseUrl } from '#lib/core/helpers.ts';
import { isWebAddress, openInAppBrowser } from '#lib/platform/browser.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';

/** Opens a link from the service: a series, a page of the app or a website. Invalid links are ignored. */
export async function openLink(link: string): Promise<void> {
	const url = parseUrl(link, location.href);
	const serie = /^\/serie\/([^/?#%]+)(\/description)?$/.exec(link)?.[1];
	if (serie) await openSerie(serie);
	else if (url && isWebAddress(link)) await openInAppBrowser(link);
	else if (url?.origin === location.origin) await goto(link);
}
