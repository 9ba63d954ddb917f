/**
 * The account pages stand in one entry of the history, whatever way leads through them, and none of
 * them is left there in the end. That entry knows what the user wanted when they were asked who they
 * are.
 */
import { goto } from '$app/navigation';
import { page } from '$app/state';

import { tabStorage } from '#lib/platform/tab-storage.ts';
import { changePlace, goBack, historySettled } from './history.ts';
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
 * Stands for the page below where only an address can tell: the app begins anew in between. It is another
 * word each time, which no address from elsewhere can hold: below that lies a page of somebody else.
 */
export function pageBelow(): string {
	const word = crypto.getRandomValues(new Uint32Array(4)).join('-');
	tabStorage.set(PAGE_BELOW_KEY, word);
	return word;
}

function wanted(): PagePlace['returnTo'] {
	const asked = getQueryParam('returnTo');
	const isBelow = asked !== undefined && asked === tabStorage.get(PAGE_BELOW_KEY);
	return page.state.place?.returnTo ?? (isBelow || asked);
}

/** The user came from somewhere in particular, and will find themselves there again. */
export const hasReturnPath = () => wanted() !== undefined;

/** Stays over a reload: phones drop the page of whoever looks for the code in another tab. */
const keep = (place: PagePlace) => ({ state: { place }, persistState: true });

/** Opens an account page: in place of the one that is open, or over the page that needs an account. */
export function openAccountPage(path: string): Promise<void> {
	const before = location.pathname;
	return isAccountPage(before)
		? goto(path, { replace: true, ...keep({ returnTo: wanted(), before }) })
		: goto(path, keep({ returnTo: true }));
}

/** Follows a link from outside: the account pages make way for it, or go on with what it brings. */
export function followLink(path: string): Promise<void> {
	if (!isAccountPage(location.pathname)) return goto(path);
	return goto(path, { replace: true, ...(isAccountPage(path) && keep({ returnTo: wanted() })) });
}

/** Back to the sign-in, whatever form led to it before: its own way back leaves the account pages. */
export const backToLogin = (): Promise<void> =>
	goto(routes.login(), { replace: true, ...keep({ returnTo: wanted() }) });

/** Back to the form that led here, else to the page below. */
export function leaveAccountPage(): Promise<void> {
	const { before, returnTo } = page.state.place ?? {};
	return before ? goto(before, { replace: true, ...keep({ returnTo }) }) : goBack();
}

/** Shows a further step of the open page, which every way back leaves again. */
export async function openStep(step: number): Promise<void> {
	await afterPaint();
	await changePlace({ step });
}

/** Leads to what the user wanted, or home. */
export function returnAfterSignIn(): Promise<void> {
	const returnTo = wanted();
	return returnTo === true ? goBack() : replaceAccountPage(returnPath(returnTo));
}

/** Opens a page in place of the account pages, once the steps of the last one have gone. */
export async function replaceAccountPage(path: string): Promise<void> {
	await historySettled();
	await goto(path, { replace: true });
}
