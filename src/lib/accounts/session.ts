/** Stores the session after a sign-in, and deletes the user's data after a sign-out. */
import { get } from 'svelte/store';

import { clearDownloads, clearOtherUserDownloads } from '#lib/comics/downloads/owner.ts';
import type { LoginResult } from '#lib/core/api/accounts.ts';
import * as files from '#lib/core/files.ts';
import { within } from '#lib/core/helpers.ts';
import { deleteEntryRecords } from '#lib/core/history/history-entry.ts';
import * as preferences from '#lib/core/preferences.ts';
import { addSignedOutSession } from '#lib/core/session/signed-out-sessions.ts';
import { clearSignOutNote, type SignOutNote } from '#lib/core/session/sign-out.ts';
import * as stores from '#lib/core/stores.ts';
import { tabStorage } from '#lib/platform/tab-storage.ts';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { deleteUserFiles } from '#lib/core/saving/user-files.ts';

const preference = (key: string) => () => preferences.removePreference(key);
const dataFile = (path: string) => () => files.deleteDataFile(path);
const cacheFile = (path: string) => () => files.deleteCacheFile(path);

/** Cached lists whose content depends on the user. */
const CACHED_LISTS = [
	cacheFile(files.COLLECTION_HOME_DATA_PATH),
	cacheFile(files.COLLECTION_MIROVALE_DATA_PATH),
	cacheFile(files.WISHLIST_DATA_PATH),
	cacheFile(files.PURCHASED_DATA_PATH)
];

/**
 * Data deleted after a sign-out. Downloads and pending changes are kept, because they are stored per
 * user. So is the token of the reading session, by which the service recognises the device.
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
	deleteEntryRecords,
	deleteRegistration,
	...CACHED_LISTS
];

/** Removes an unfinished registration in this tab that was completed in another one. */
function deleteRegistration(): void {
	tabStorage.remove(REGISTRATION_KEY);
}

/** Key of an unfinished registration in the tab's storage. */
export const REGISTRATION_KEY = 'registration';

const remove = (things: (() => unknown)[]) => Promise.all(things.map((thing) => thing()));

/** Whether the user is the one whose data is in memory, with an active or expired session. */
export const isKnown = ({ _id }: { _id?: string }) => get(stores.user)._id === _id;

/** Maximum time in ms to wait for the deletion of the previous user's data. */
const PATIENCE_MS = 2000;

/** Stores the session of a guest or of a user whose session has expired. */
export async function saveSession({ user, jwt }: Pick<LoginResult, 'user' | 'jwt'>): Promise<void> {
	deleteRegistration();
	// Slow deletions continue in the background, so that unresponsive storage doesn't prevent the sign-in.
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

/** Deletes all data of the signed-out user, whatever the service's response. */
export async function deleteUserData({ isOver, deleted }: SignOutNote): Promise<void> {
	const jwt = await preferences.readPreference<string>(preferences.LOGGED_KEY);
	if (jwt && !isOver) await addSignedOutSession(jwt);
	void unregisterFromPush().catch(() => {});
	await remove(ON_DEVICE);
	// A deleted account's downloads and pending changes would never be needed again.
	if (deleted) await Promise.all([clearDownloads(), deleteUserFiles(deleted)]);
	await clearSignOutNote();
}
