/** Who uses the app: what a sign-in keeps, and what a sign-out leaves nothing of. */
import { get, type Writable } from 'svelte/store';

import { logoutSession, type LoginResult } from '#lib/core/api/accounts.ts';
import * as files from '#lib/core/files.ts';
import * as preferences from '#lib/core/preferences.ts';
import * as stores from '#lib/core/stores.ts';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { renewScreens } from '#lib/core/renew-screens.ts';

const value =
	<T>(store: Writable<T>, empty: T) =>
	() =>
		store.set(empty);
const preference = (key: string) => () => preferences.removePreference(key);
const dataFile = (path: string) => () => files.deleteDataFile(path);
const cacheFile = (path: string) => () => files.deleteCacheFile(path);

/** Lists that the service made for one user, or for a guest. */
const CACHED_LISTS = [
	cacheFile(files.COLLECTION_HOME_DATA_PATH),
	cacheFile(files.COLLECTION_MIROVALE_DATA_PATH),
	cacheFile(files.PURCHASED_DATA_PATH),
	cacheFile(files.WISHLIST_DATA_PATH)
];

/**
 * All that belongs to the signed-in user, in memory and on the device. Whatever a feature keeps of
 * a user gets its line here. Downloads and what was read offline stay: they know whose they are.
 */
const BELONGINGS: (() => unknown)[] = [
	value(stores.logged, ''),
	preference(preferences.LOGGED_KEY),
	value(stores.user, {}),
	preference(preferences.USER_KEY),
	value(stores.profileUser, {}),
	value(stores.emailToVerify, ''),
	value(stores.deviceRegistered, false),
	dataFile(files.NOTIFICATION_TOKEN_DATA_PATH),
	value(stores.notifications, []),
	value(stores.unreadNotifications, 0),
	value(stores.onboardingPreferences, {
		genres: [],
		categories: [],
		vorlanDiscoverySource: [],
		vorlanExpectedUse: []
	}),
	value(stores.searchChronology, []),
	preference(preferences.SEARCH_CHRONOLOGY_KEY),

	value(stores.wallet, { balance: 0, bonusCoins: 0, total: 0 }),
	value(stores.cartVolumesNumber, 0),
	value(stores.subscriptions, [{}]),
	value(stores.subscriptionChange, {}),
	value(stores.purchaseResult, {}),
	value(stores.coinShopMissingCoins, {}),

	value(stores.seasonPass, false),
	preference(preferences.SEASON_PASS_KEY),
	preference(preferences.SEASON_PASS_FAB_KEY),
	value(stores.seasonPassUserProgress, ''),
	value(stores.seasonPassRewardsToRedeem, false),
	dataFile(files.SEASON_PASS_USER_PROGRESS_PATH),

	value(stores.surveyFab, false),
	value(stores.surveyPopupData, {}),
	dataFile(files.SURVEY_DATA_PATH),
	dataFile(files.ACTIONS_USER_STORE_REVIEW_PATH),
	dataFile(files.READER_SESSION_TOKEN_PATH),
	...CACHED_LISTS
];

const forget = (things: (() => unknown)[]) => Promise.all(things.map((thing) => thing()));

/** Signs in with what the service answered, also for the next start. */
export async function keepSession({ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>): Promise<void> {
	// A link in a mail may sign somebody in while another user still is.
	await forget(get(stores.logged) ? BELONGINGS : CACHED_LISTS);
	stores.user.set(user);
	stores.logged.set(jwt);
	await Promise.all([
		clearOtherUserDownloads(user.username),
		preferences.savePreference(preferences.USER_KEY, user),
		preferences.savePreference(preferences.LOGGED_KEY, jwt)
	]);
}

/** Chapters stay on the device for whoever downloaded them, until another user signs in. */
async function clearOtherUserDownloads(username: string): Promise<void> {
	const owner = await files.readDataJson<{ lastUserDownload?: string }>(
		files.LAST_USER_DOWNLOAD_PATH
	);
	if (!username || !owner?.lastUserDownload || owner.lastUserDownload === username) return;
	await files.deleteDataFile(files.LAST_USER_DOWNLOAD_PATH);
	await files.removeLibraryDir(files.DOWNLOADED_SERIES_PATH);
	await files.makeLibraryDir(files.DOWNLOADED_SERIES_PATH);
}

/** Leaves nothing of the user, whatever the service says. */
export async function signOut(): Promise<void> {
	// The call takes the token along as it starts; nobody has to wait for its answer.
	if (!get(stores.skipServerLogout)) void logoutSession();
	void unregisterFromPush().catch(() => {});
	await forget(BELONGINGS);
	offerSeasonPass();
	// The way from home to home would keep the page with the user's rows.
	if (location.pathname === '/home') await renewScreens();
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
