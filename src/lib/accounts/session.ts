/** Who uses the app: what a sign-in keeps, and what a sign-out leaves nothing of. */
import { get } from 'svelte/store';

import { clearDownloads, clearOtherUserDownloads } from '#lib/comics/downloads/owner.ts';
import type { LoginResult } from '#lib/core/api/accounts.ts';
import * as files from '#lib/core/files.ts';
import { within } from '#lib/core/helpers.ts';
import { forgetRecords } from '#lib/core/history/history-entry.ts';
import * as preferences from '#lib/core/preferences.ts';
import { leaveSession } from '#lib/core/session/left-sessions.ts';
import { endFarewell, type Farewell } from '#lib/core/session/sign-out.ts';
import type { SeasonPass } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { tabStorage } from '#lib/platform/tab-storage.ts';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { deleteUserFiles } from '#lib/core/saving/user-files.ts';

const preference = (key: string) => () => preferences.removePreference(key);
const dataFile = (path: string) => () => files.deleteDataFile(path);
const cacheFile = (path: string) => () => files.deleteCacheFile(path);

/** Lists that the service made for one user, or for a guest. */
const CACHED_LISTS = [
	cacheFile(files.COLLECTION_HOME_DATA_PATH),
	cacheFile(files.COLLECTION_MIROVALE_DATA_PATH)
];

/**
 * What the device keeps of the signed-in user. Downloads and what was read offline stay: they know
 * whose they are. So does the reading session's token, by which the service knows the device: without
 * it, whoever signs in again would seem to read on two.
 */
const ON_DEVICE = [
	preference(preferences.LOGGED_KEY),
	preference(preferences.USER_KEY),
	preference(preferences.SEARCH_CHRONOLOGY_KEY),
	preference(preferences.SUBSCRIPTIONS_KEY),
	preference(preferences.SEASON_PASS_KEY),
	preference(preferences.SEASON_PASS_FAB_KEY),
	dataFile(files.NOTIFICATION_TOKEN_DATA_PATH),
	dataFile(files.SEASON_PASS_USER_PROGRESS_PATH),
	dataFile(files.SURVEY_DATA_PATH),
	dataFile(files.ACTIONS_USER_STORE_REVIEW_PATH),
	forgetSeasonProgress,
	forgetRecords,
	forgetRegistration,
	...CACHED_LISTS
];

/** Who has finished one in another tab still has it in this one. */
function forgetRegistration(): void {
	tabStorage.remove(REGISTRATION_KEY);
}

/** The season stays known, or it would be announced anew; how far the user was in it doesn't. */
async function forgetSeasonProgress(): Promise<void> {
	const season = await files.readDataJson<SeasonPass>(files.SEASON_PASS_DATA_PATH);
	if (!season) return;
	const own = { activated: false, subscriptionActive: false, rewardsToBeRedeemed: false, xp: 0 };
	const lists = { rewards: [], specialRewards: [], challenges: [], events: [] };
	await files.writeDataFile(files.SEASON_PASS_DATA_PATH, { ...season, ...own, ...lists });
}

/** What a guest has typed to register, until they are somebody. */
export const REGISTRATION_KEY = 'registration';

const remove = (things: (() => unknown)[]) => Promise.all(things.map((thing) => thing()));

/** The app is, or was until the service ended the session, that of this user. */
export const isKnown = ({ _id }: { _id?: string }) => get(stores.user)._id === _id;

/** So long a sign-in waits for the device to let go of what was there before. */
const PATIENCE_MS = 2000;

/** Signs in a guest, or whoever has lost their session, also for the next start. */
export async function keepSession({ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>): Promise<void> {
	forgetRegistration();
	// What takes longer goes on by itself: a storage that doesn't answer keeps nobody out.
	const cleared = Promise.all([remove(CACHED_LISTS), clearOtherUserDownloads(user.username)]);
	await within(PATIENCE_MS, cleared).catch(() => {});
	stores.user.set(user);
	stores.logged.set(jwt);
	stores.forceLogout.set(false);
	await Promise.all([
		preferences.savePreference(preferences.USER_KEY, user),
		preferences.savePreference(preferences.LOGGED_KEY, jwt)
	]);
}

/** Leaves nothing of the user who has signed out, whatever the service says. */
export async function forgetUser({ isOver, deleted }: Farewell): Promise<void> {
	const jwt = await preferences.readPreference<string>(preferences.LOGGED_KEY);
	if (jwt && !isOver) await leaveSession(jwt);
	void unregisterFromPush().catch(() => {});
	await remove(ON_DEVICE);
	// What stays for a user's return would stay for ever.
	if (deleted) await Promise.all([clearDownloads(), deleteUserFiles(deleted)]);
	await endFarewell();
}

/** The running season is offered again to whoever signs in. */
export async function resetSeasonPassFlags(): Promise<void> {
	const pass = get(stores.seasonPassData);
	if (pass && new Date() < new Date(pass.endDate)) stores.seasonPassFab.set(true);
	stores.seasonPass.set(false);
	await Promise.all([
		preferences.savePreference(preferences.SEASON_PASS_FAB_KEY, get(stores.seasonPassFab)),
		preferences.savePreference(preferences.SEASON_PASS_KEY, false)
	]);
}
