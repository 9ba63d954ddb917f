/** Pages that a signed-in user has no more use for. */
const ACCOUNT_PAGES = /^\/(login|register|verify-account)(\/|$)/;

/**
 * Where a sign-in leads. Nothing when the user stays: they signed in over a page, or have left the
 * form for another one meanwhile.
 */
export function pathAfterSignIn(path: string, welcomed = false): string | undefined {
	if (!welcomed) return '/welcome';
	return ACCOUNT_PAGES.test(path) ? '/home' : undefined;
}
