/**
 * Navigation between sign-in, registration and password pages. They share one history entry, which is
 * replaced when the user has signed in and remembers the page to return to.
 */
import { goto } from '$app/navigation';
import { page } from '$app/state';

import { tabStorage } from '#lib/platform/tab-storage.ts';
import { updatePagePlace, goBack, historySettled } from './history.ts';
import type { PagePlace } from '../records.ts';
import { afterPaint } from '../after-paint.ts';
import { getQueryParam } from './query.ts';
import { returnPath } from './return-path.ts';
import { routes } from '../routes.ts';

const ACCOUNT_PAGES =
	/^\/(login|register|verify-account|forgot-password|recovery-account|welcome)([/?]|$)/;

export const isAccountPage = (path: string) => ACCOUNT_PAGES.test(path);

const PAGE_BELOW_KEY = 'pageBelow';

/**
 * Value of the `returnTo` query parameter that means "one history entry back". It is random, so that a
 * link from another site can't send the user back to that site after signing in.
 */
export function pageBelow(): string {
	const word = crypto.getRandomValues(new Uint32Array(4)).join('-');
	tabStorage.set(PAGE_BELOW_KEY, word);
	return word;
}

function returnTarget(): PagePlace['returnTo'] {
	const asked = getQueryParam('returnTo');
	const isBelow = asked !== undefined && asked === tabStorage.get(PAGE_BELOW_KEY);
	return page.state.place?.returnTo ?? (isBelow || asked);
}

/** Whether a page asked the user to sign in and expects them back. */
export const hasReturnPath = () => returnTarget() !== undefined;

/**
 * `persistState` keeps the return path over a reload: phones discard the page while the user looks up the
 * e-mailed code in another app.
 */
const withPlace = (place: PagePlace) => ({ state: { place }, persistState: true });

/** Opens an account page. It replaces an open account page, otherwise it adds a history entry. */
export function openAccountPage(path: string): Promise<void> {
	const before = location.pathname;
	return isAccountPage(before)
		? goto(path, { replace: true, ...withPlace({ returnTo: returnTarget(), before }) })
		: goto(path, withPlace({ returnTo: true }));
}

/** Opens the path of a deep link. An open account page is replaced. */
export function followLink(path: string): Promise<void> {
	if (!isAccountPage(location.pathname)) return goto(path);
	return goto(path, {
		replace: true,
		...(isAccountPage(path) && withPlace({ returnTo: returnTarget() }))
	});
}

/** Opens the sign-in page in place of the current account page. */
export const backToLogin = (): Promise<void> =>
	goto(routes.login(), { replace: true, ...withPlace({ returnTo: returnTarget() }) });

/** Returns to the previous account page, or else to the page below the account pages. */
export function leaveAccountPage(): Promise<void> {
	const { before, returnTo } = page.state.place ?? {};
	return before ? goto(before, { replace: true, ...withPlace({ returnTo }) }) : goBack();
}

/** Adds a history entry for the next step of the form, so that Back leads to the previous step. */
export async function openStep(step: number): Promise<void> {
	await afterPaint();
	await updatePagePlace({ step });
}

/** Returns to the page that asked the user to sign in, or opens the home page. */
export function returnAfterSignIn(): Promise<void> {
	const returnTo = returnTarget();
	return returnTo === true ? goBack() : replaceAccountPage(returnPath(returnTo));
}

/** Replaces the account page's history entry, after the entries of its steps were removed. */
export async function replaceAccountPage(path: string): Promise<void> {
	await historySettled();
	await goto(path, { replace: true });
}
