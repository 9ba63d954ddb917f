/** Who uses the app: what a sign-in keeps, and what a sign-out leaves nothing of. */
import { get } from 'svelte/store';

import { clearDownloads, clearOtherUserDownloads } from '#lib/comics/downloads/owner.ts';
import { logoutSession, type LoginResult } from '#lib/core/api/accounts.ts';
import { forgetUser } from '#lib/core/belongings.ts';
import * as files from '#lib/core/files.ts';
import { forgetRecords } from '#lib/core/history-entry.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import * as preferences from '#lib/core/preferences.ts';
import * as stores from '#lib/core/stores.ts';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { renewScreens } from '#lib/core/renew-screens.ts';
import { forgetAllThatWaits } from '#lib/core/waiting.ts';

const preference = (key: string) => () => preferences.removePreference(key);
const dataFile = (path: string) => () => files.deleteDataFile(path);
const cacheFile = (path: string) => () => files.deleteCacheFile(path);

/** Lists that the service made for one user, or for a guest. */
const CACHED_LISTS = [
	cacheFile(files.COLLECTION_HOME_DATA_PATH),
	cacheFile(files.COLLECTION_MIROVALE_DATA_PATH)
];

/**
 * What the device keeps of the signed-in user; values in memory are declared by `ofUser`. Downloads
 * and what was read offline stay: they know whose they are. So does the reading session's token, by
 * which the service knows the device: without it, whoever signs in again would seem to read on two.
 */
const ON_DEVICE = [
	preference(preferences.LOGGED_KEY),
	preference(preferences.USER_KEY),
	preference(preferences.EMAIL_TO_VERIFY_KEY),
	preference(preferences.SEARCH_CHRONOLOGY_KEY),
	preference(preferences.SUBSCRIPTIONS_KEY),
	preference(preferences.SEASON_PASS_KEY),
	preference(preferences.SEASON_PASS_FAB_KEY),
	dataFile(files.NOTIFICATION_TOKEN_DATA_PATH),
	dataFile(files.SEASON_PASS_USER_PROGRESS_PATH),
	dataFile(files.SURVEY_DATA_PATH),
	dataFile(files.ACTIONS_USER_STORE_REVIEW_PATH),
	forgetRecords,
	...CACHED_LISTS
];

const remove = (things: (() => unknown)[]) => Promise.all(things.map((thing) => thing()));
const forgetEverything = () => Promise.all([forgetUser(), remove(ON_DEVICE)]);

/** The app is, or was until the service ended the session, that of this user. */
export const isKnown = ({ _id }: { _id?: string }) => get(stores.user)._id === _id;

/** Signs in with what the service answered, also for the next start. */
export async function keepSession({ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>): Promise<void> {
	// Whoever signs in again, since their session had ended, finds everything as it was.
	const isOther = get(stores.logged) !== '' && !isKnown(user);
	await (isOther ? forgetEverything() : remove(CACHED_LISTS));
	const downloadsCleared = clearOtherUserDownloads(user.username);
	stores.user.set(user);
	stores.logged.set(jwt);
	stores.forceLogout.set(false);
	await Promise.all([
		downloadsCleared,
		preferences.savePreference(preferences.USER_KEY, user),
		preferences.savePreference(preferences.LOGGED_KEY, jwt)
	]);
}

/** Leaves nothing of the user, whatever the service says. `stays` tells that the page goes on showing. */
export async function signOut(stays = location.pathname === '/home'): Promise<void> {
	const { username = '' } = get(stores.user);
	const isDeleted = get(stores.accountDeleted);
	// The call takes the token along as it starts; nobody has to wait for its answer.
	if (!get(stores.skipServerLogout) && !isDeleted) void logoutSession();
	void unregisterFromPush().catch(() => {});
	await forgetEverything();
	// What stays for a user's return would stay for ever.
	if (isDeleted) await Promise.all([clearDownloads(), forgetAllThatWaits(username)]);
	stores.forceLogout.set(false);
	offerSeasonPass();
	if (stays) await renewScreens();
}

/** Another tab of the browser has signed in or out, and the device holds what it left. */
export async function followOtherTab(): Promise<void> {
	const wasSignedIn = get(stores.logged) !== '';
	await forgetUser();
	await preferences.loadPersistedStores();
	stores.forceLogout.set(false);
	await renewScreens();
	if (wasSignedIn && !get(stores.logged)) showNotice(get(t)('ctx.login.left_elsewhere'));
}

/** The running season is offered again to whoever comes next. */
function offerSeasonPass(): void {
	const pass = get(stores.seasonPassData);
	if (pass && new Date() < new Date(pass.endDate)) stores.seasonPassFab.set(true);
}

export async function resetSeasonPassFlags(): Promise<void> {
	offerSeasonPass();
	stores.seasonPass.set(false);
	await Promise.all([
		preferences.savePreference(preferences.SEASON_PASS_FAB_KEY, get(stores.seasonPassFab)),
		preferences.savePreference(preferences.SEASON_PASS_KEY, false)
	]);
}
