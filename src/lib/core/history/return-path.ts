import { parseUrl } from '../helpers.ts';

/**
 * Whoever sends a link must not sign people out. The router reads "/./%6Cogout" as "/logout" too; a
 * path that can't be decoded leads nowhere anyway.
 */
export function signsOut(path: string): boolean {
	try {
		return /^\/+logout/.test(decodeURI(new URL(path, 'http://app').pathname));
	} catch {
		return true;
	}
}

/** As the browser reads it: "/\\" begins another site's address, also with a tab in between. */
const isOwn = (path: string) => parseUrl(path, 'http://app')?.host === 'app';

/** Where an address may send the user back to: a path of the app, else home. */
export function returnPath(path: string | undefined): string {
	return path?.startsWith('/') && isOwn(path) && !signsOut(path) ? path : '/home';
}
