import { parseUrl } from '#lib/core/helpers.ts';
import { placeInSerie } from '#lib/core/routes.ts';
import { signsOut } from '#lib/core/history/return-path.ts';

/** The app path of an address opened from outside; nothing for one that is no address. */
export function pathOfLink(address: string): string | undefined {
	const url = parseUrl(address);
	if (!url) return undefined;
	let path = onePath(url.pathname);
	if (path.includes('/serie/')) return path + placeInSerie(url);
	if (path.startsWith('/catalog/playlists')) {
		const id = path.split('/')[3];
		path = id ? `/playlist/${id}` : '/';
	}
	return `${path}${url.search ? `${url.search}&` : '?'}deeplink=true`;
}

export type PendingTarget = 'seasonal-pass' | { serie: string } | { path: string };

/**
 * What a waiting value opens: push messages name a path with or without its leading "/". Nothing for
 * one that must not be followed.
 */
export function targetOf(value: string): PendingTarget | undefined {
	const path = onePath(value);
	if (signsOut(path)) return undefined;
	if (path.split('?')[0] === '/seasonal-pass') return 'seasonal-pass';
	const serie = /^\/serie\/([^/?#%]+)(\/description)?\/?$/.exec(path)?.[1];
	return serie ? { serie } : { path };
}

/** With a single leading "/": two would name another host. */
function onePath(path: string): string {
	return `/${path.replace(/^[/\\]+/, '')}`;
}
