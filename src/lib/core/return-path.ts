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

/** Where an address may send the user back to: a path of the app, else home. */
export function returnPath(path: string | undefined): string {
	return path && /^\/(?![/\\])/.test(path) && !signsOut(path) ? path : '/home';
}
