import { goto } from '$app/navigation';
import { page } from '$app/state';
import { get } from 'svelte/store';

import type { LoginResult } from '#lib/core/api/accounts.ts';
import { closePopup } from '#lib/core/history/history.ts';
import { EMAIL_TO_VERIFY_KEY, removePreference } from '#lib/core/preferences.ts';
import * as stores from '#lib/core/stores.ts';
import { renewScreens } from '#lib/core/history/renew-screens.ts';
import { signOut } from '#lib/core/session/sign-out.ts';
import { registerForPushNotifications } from '#lib/core/session/push-token.ts';
import { routes } from '#lib/core/routes.ts';
import { isKnown, keepSession } from './session.ts';
import { goOn, isAccountPage, openAccountPage } from '#lib/core/history/account-pages.ts';
import { claimWelcomeGift, findWelcomeGift } from '#lib/core/session/welcome-gift.ts';
import { tabStorage } from '#lib/platform/tab-storage.ts';

interface Arrival {
	newAccount?: boolean;
	/** The link in the mail leads home. */
	byLink?: boolean;
}

/**
 * Makes the app that of the user whom the service has let in. Needs no screen: the one on which the
 * user signed in may have gone while the service answered.
 */
export async function completeSignIn(
	result: LoginResult,
	{ newAccount = false, byLink = false }: Arrival = {}
): Promise<void> {
	// Users whose confirmation response was lost enter their new account through the login form.
	newAccount ||= !result.welcome && result.user.email === get(stores.emailToVerify);
	const returns = isKnown(result.user);
	if (get(stores.logged) && !returns) return changeUser(result, { newAccount });
	// Not every way to an account leads past the pages that ask for it, and only guests are told.
	const giftKnown = newAccount && findWelcomeGift();
	await keepSession(result);
	stores.emailToVerify.set('');
	void removePreference(EMAIL_TO_VERIFY_KEY);
	void registerForPushNotifications().catch(() => false);
	if (byLink) {
		if (location.pathname === routes.home()) await renewScreens();
		else await goto(routes.home());
	} else if (newAccount || !result.welcome) {
		await openAccountPage(routes.welcome());
	} else if (isAccountPage(location.pathname)) {
		await goOn();
	} else {
		// They signed in over a page, or have left the form for another one meanwhile.
		await closePopup('showPopupLogin');
		// A page that could not be read without a session.
		if (page.error) return location.reload();
		if (!returns) await renewScreens();
	}
	// Only now, since a move to another page would close the popup that tells of the gift.
	await giftKnown;
	if (newAccount) await claimWelcomeGift();
}

const ARRIVAL_KEY = 'arrival';

/** The next user comes in as a guest does, once the app has begun without the one before. */
async function changeUser(...arrival: Parameters<typeof completeSignIn>): Promise<never> {
	tabStorage.set(ARRIVAL_KEY, arrival);
	void closePopup('showPopupLogin');
	const { pathname, search } = location;
	return signOut(
		routes.login({ returnTo: isAccountPage(pathname) ? undefined : pathname + search })
	);
}

/** For the page to which that leads. */
export function letArrive(): void {
	const arrival = tabStorage.get<Parameters<typeof completeSignIn>>(ARRIVAL_KEY);
	tabStorage.remove(ARRIVAL_KEY);
	if (arrival) void completeSignIn(...arrival);
}
