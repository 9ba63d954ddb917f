import { parseUrl } from '#lib/core/helpers.ts';
import { placeInSerie, routes } from '#lib/core/routes.ts';
import { signsOut } from '#lib/core/history/return-path.ts';

/** Returns the app path of a deep link, or undefined if the URL is invalid. */
export function pathOfLink(address: string): string | undefined {
	const url = parseUrl(address);
	if (!url) return undefined;
	let path = onePath(url.pathname);
	if (path.includes('/serie/')) return path + placeInSerie(url);
	if (path.startsWith('/catalog/playlists')) {
		const id = path.split('/')[3];
		path = id ? `/playlist/${id}` : '/';
	}
	// The web site's page about the subscription
	if (path === '/profile/transactions') path = routes.settingsPage('subscriptions');
	return `${path}${url.search ? `${url.search}&` : '?'}deeplink=true`;
}

export type PendingTarget = 'seasonal-pass' | { serie: string } | { path: string };

/**
 * Parses the target of a push notification, whose leading "/" is optional. Returns undefined for unsafe
 * targets.
 */
export function targetOf(value: string): PendingTarget | undefined {
	const path = onePath(value);
	if (signsOut(path)) return undefined;
	if (path.split('?')[0] === '/seasonal-pass') return 'seasonal-pass';
	const serie =
		/^\/serie\/([^/?#%]+)(\/description)?\/?$/.exec(path)?.[1] ??
		/^\/(?:home)?\?(?:.*&)?pathName=([^/&#%]+)(?:[&#]|$)/.exec(path)?.[1];
	return serie ? { serie } : { path };
}

/** Removes additional slashes, because "//example.com" is another host. */
export function onePath(path: string): string {
	return `/${path.replace(/^[/\\]+/, '')}`;
}
