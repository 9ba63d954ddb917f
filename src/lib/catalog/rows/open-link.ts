import { goto } from '$app/navigation';
import { openInAppBrowser } from '#lib/platform/browser.ts';
import { openSerie } from '#lib/core/open-serie.ts';

/** Follows a link that the service composed: to a series, a page of the app or the web. */
export async function openLink(link: string): Promise<void> {
	const serie = /^\/serie\/([^/?]+)(\/description)?$/.exec(link)?.[1];
	if (serie) await openSerie(decodeURIComponent(serie));
	else if (/^https?:/i.test(link)) await openInAppBrowser(link);
	else await goto(link);
}
