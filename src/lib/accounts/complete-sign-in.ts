import { goto } from '$app/navigation';
import { navigating, page } from '$app/state';
import { get } from 'svelte/store';

import type { LoginResult } from '#lib/core/api/accounts.ts';
import { closePopup } from '#lib/core/history/history.ts';
import { EMAIL_TO_VERIFY_KEY, removePreference } from '#lib/core/preferences.ts';
import * as stores from '#lib/core/stores.ts';
import { remountScreens, savePagePosition } from '#lib/core/history/remount-screens.ts';
import { signOut } from '#lib/core/session/sign-out.ts';
import { registerForPushNotifications } from '#lib/core/session/push-token.ts';
import { routes } from '#lib/core/routes.ts';
import { isKnown, saveSession } from './session.ts';
import {
	returnAfterSignIn,
	isAccountPage,
	openAccountPage
} from '#lib/core/history/account-pages.ts';
import { claimWelcomeGift, findWelcomeGift } from '#lib/core/session/welcome-gift.ts';
import { tabStorage } from '#lib/platform/tab-storage.ts';

interface Arrival {
	newAccount?: boolean;
	/** True if the user has followed the link in the verification e-mail, which opens the home page. */
	byLink?: boolean;
}

/**
 * Completes a sign-in after the service has accepted it. Independent of any component, because the user
 * may have left the sign-in page during the request.
 */
export async function completeSignIn(
	result: LoginResult,
	{ newAccount = false, byLink = false }: Arrival = {}
): Promise<void> {
	// The account is also new if the response to the e-mail verification was lost, and the user then signs
	// in with the form.
	newAccount ||= !result.welcome && result.user.email === get(stores.emailToVerify);
	const returns = isKnown(result.user);
	if (get(stores.logged) && !returns) return changeUser(result, { newAccount });
	// Checks the welcome gift before the session is stored, because only guests can see its value.
	const giftKnown = newAccount && findWelcomeGift();
	savePagePosition();
	await saveSession(result);
	stores.emailToVerify.set('');
	void removePreference(EMAIL_TO_VERIFY_KEY);
	void registerForPushNotifications().catch(() => false);
	if (byLink) {
		if (location.pathname === routes.home()) await remountScreens();
		else await goto(routes.home());
	} else if (newAccount || !result.welcome) {
		await openAccountPage(routes.welcome());
	} else if (isAccountPage(location.pathname)) {
		await returnAfterSignIn();
	} else {
		const { to } = navigating;
		// Closes the sign-in popup. The user may also have left the sign-in page during the request.
		await closePopup('showPopupLogin');
		// Closing the popup has cancelled the navigation that was waiting for the sign-in.
		if (returns && to) return goto(to.url);
		// Reloads an error page, because its data may only be available with a session.
		if (page.error) return location.reload();
		if (!returns) await remountScreens();
	}
	// Runs last, because the navigation above would close the gift's popup.
	await giftKnown;
	if (newAccount) await claimWelcomeGift();
}

const ARRIVAL_KEY = 'arrival';

/**
 * Restarts the app before another user is signed in, to remove all data of the previous user from memory.
 */
async function changeUser(...arrival: Parameters<typeof completeSignIn>): Promise<never> {
	tabStorage.set(ARRIVAL_KEY, arrival);
	void closePopup('showPopupLogin');
	const { pathname, search } = location;
	return signOut(
		routes.login({ returnTo: isAccountPage(pathname) ? undefined : pathname + search })
	);
}

/** Completes the sign-in after the restart by `changeUser`. */
export function completePendingSignIn(): void {
	const arrival = tabStorage.get<Parameters<typeof completeSignIn>>(ARRIVAL_KEY);
	tabStorage.remove(ARRIVAL_KEY);
	if (arrival) void completeSignIn(...arrival);
}
