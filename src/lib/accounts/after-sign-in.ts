/** Pages that a signed-in user has no more use for. */
const ACCOUNT_PAGES = /^\/(login|register|verify-account)(\/|$)/;

/**
 * Where a sign-in leads. Nothing when the user stays: they signed in over a page, or have left the
 * form for another one meanwhile. `returnTo` is the page that had asked them to sign in.
 */
export function pathAfterSignIn(
	path: string,
	welcomed = false,
	returnTo = '/home'
): string | undefined {
	if (!welcomed) return '/welcome';
	return ACCOUNT_PAGES.test(path) ? returnTo : undefined;
}
