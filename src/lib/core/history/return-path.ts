import { parseUrl } from '../helpers.ts';

/**
 * Whether a link would sign the user out; also true for paths that can't be decoded. The router decodes
 * "/./%6Cogout" to "/logout".
 */
export function signsOut(path: string): boolean {
	try {
		return /^\/+logout/.test(decodeURI(new URL(path, 'http://app').pathname));
	} catch {
		return true;
	}
}

/** Uses the browser's URL parser, since "/\\example.com" and "/\t/example.com" lead to another site. */
const isOwn = (path: string) => parseUrl(path, 'http://app')?.host === 'app';

/** Validates a `returnTo` path. Returns "/home" if it leads to another site or signs the user out. */
export function returnPath(path: string | undefined): string {
	return path?.startsWith('/') && isOwn(path) && !signsOut(path) ? path : '/home';
}
