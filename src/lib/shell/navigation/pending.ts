/** Whoever sends a link must not sign people out. */
const SIGNS_OUT = /^\/logout/;

/** The app path of an address opened from outside; nothing for one that must not be followed. */
export function pathOfLink(address: string): string | undefined {
	const url = parse(address);
	if (!url) return undefined;
	let path = onePath(url.pathname);
	if (SIGNS_OUT.test(path)) return undefined;
	if (path.includes('/serie/')) return path;
	if (path.startsWith('/catalog/playlists')) {
		const id = path.split('/')[3];
		path = id ? `/playlist/${id}` : '/';
	}
	return `${path}${url.search ? `${url.search}&` : '?'}deeplink=true`;
}

/** `URL.canParse` is missing on phones that the app still runs on. */
function parse(address: string): URL | undefined {
	try {
		return new URL(address);
	} catch {
		return undefined;
	}
}

export type PendingTarget = 'seasonal-pass' | { serie: string } | { path: string };

/** What a waiting value opens: push messages name a path with or without its leading "/". */
export function targetOf(value: string): PendingTarget {
	const path = onePath(value);
	if (path === '/seasonal-pass') return 'seasonal-pass';
	const serie = /^\/serie\/([^/?#%]+)(\/description)?\/?$/.exec(path)?.[1];
	return serie ? { serie } : { path };
}

/** With a single leading "/": two would name another host. */
function onePath(path: string): string {
	return `/${path.replace(/^[/\\]+/, '')}`;
}

/** Where a page may send the user back to: a path of the app, else home. */
export function returnPath(path: string | undefined): string {
	return path && /^\/(?![/\\])/.test(path) && !SIGNS_OUT.test(path) ? path : '/home';
}
