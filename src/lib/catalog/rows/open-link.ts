import { goto } from '$app/navigation';
import { parseUrl } from '#lib/core/helpers.ts';
import { isWebAddress, openInAppBrowser } from '#lib/platform/browser.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';

/**
 * Follows a link that the service composed: to a series, a page of the app or the web. One that is no
 * address leads nowhere.
 */
export async function openLink(link: string): Promise<void> {
	const url = parseUrl(link, location.href);
	const serie = /^\/serie\/([^/?#%]+)(\/description)?$/.exec(link)?.[1];
	if (serie) await openSerie(serie);
	else if (url && isWebAddress(link)) await openInAppBrowser(link);
	else if (url?.origin === location.origin) await goto(link);
}
