import type { Writable } from 'svelte/store';
import { preferenceStore } from '../platform/preferences.ts';
import { within } from './helpers.ts';
import * as stores from './stores.ts';

/** Timeout in ms for a storage plugin that doesn't respond. */
const LIMIT_MS = 4000;

export const LOGGED_KEY = 'logged';
export const USER_KEY = 'user';
export const PROFILE_SETTINGS_KEY = 'profileSettings';
export const SIGN_OUT_KEY = 'farewell';
export const SIGNED_OUT_SESSIONS_KEY = 'leftSessions';
export const EMAIL_TO_VERIFY_KEY = 'emailToVerify';
export const LIBRARY_CARDS_SETTINGS_KEY = 'libraryCardsSettings';
export const USER_LIBRARY_KEY = 'userLibrary';
export const USER_SEARCH_KEY = 'userSearch';
export const SEARCH_CHRONOLOGY_KEY = 'searchChronology';
export const SHOP_KEY = 'shop';
export const SUBSCRIPTIONS_KEY = 'subscriptions';
export const DONT_SHOW_ANYMORE_KEY = 'dontShowAnymore';
export const FORCE_CACHES_REFRESH_KEY = 'forceCachesRefreshKey';
export const SEASON_PASS_KEY = 'seasonPass';
export const SEASON_PASS_FAB_KEY = 'seasonPassFab';
export const SEASON_PASS_INTRO_KEY = 'seasonPassIntro';

const SINGLE = {
	shortcut: stores.shortcut,
	[PROFILE_SETTINGS_KEY]: stores.profileSettings,
	offlineNavigation: stores.offlineNavigation,
	views: stores.views,
	[USER_SEARCH_KEY]: stores.userSearch,
	[LOGGED_KEY]: stores.logged,
	[SEARCH_CHRONOLOGY_KEY]: stores.searchChronology,
	[USER_KEY]: stores.user,
	[EMAIL_TO_VERIFY_KEY]: stores.emailToVerify,
	[LIBRARY_CARDS_SETTINGS_KEY]: stores.libraryCardsSettings,
	[SHOP_KEY]: stores.shop,
	[SUBSCRIPTIONS_KEY]: stores.subscriptions,
	[USER_LIBRARY_KEY]: stores.userLibrary,
	[FORCE_CACHES_REFRESH_KEY]: stores.forceCachesRefreshKey,
	[DONT_SHOW_ANYMORE_KEY]: stores.dontShowAnymore
};

/** Restores saved values into their stores. Missing or invalid ones keep their defaults. */
export async function loadPersistedStores(): Promise<void> {
	const steps = Object.entries(SINGLE).map(([key, store]) =>
		restore(key, store as Writable<unknown>)
	);
	await Promise.allSettled([...steps, restoreSeasonPass()]);
}

/**
 * Restores three settings that depend on each other, in order, and stops at the first one that can't be
 * parsed.
 */
async function restoreSeasonPass(): Promise<void> {
	await restore(SEASON_PASS_KEY, stores.seasonPass);
	await restore(SEASON_PASS_FAB_KEY, stores.seasonPassFab);
	await restore(SEASON_PASS_INTRO_KEY, stores.seasonPassIntro);
}

async function restore<T>(key: string, store: Writable<T>): Promise<void> {
	const stored = await read(key);
	if (stored === undefined) return;
	// Ignores a stored value whose type differs from the default.
	store.update((current) => (kind(stored) === kind(current) ? (stored as T) : current));
}

async function read(key: string): Promise<unknown> {
	const { value } = await preferenceStore.get({ key });
	if (!value) return undefined;
	return key === LOGGED_KEY ? value : JSON.parse(value);
}

function kind(value: unknown): string {
	if (Array.isArray(value)) return 'list';
	return value === null ? 'nothing' : typeof value;
}

/** Returns undefined if there is no value or the storage doesn't respond. */
export const readPreference = <T>(key: string) =>
	within(LIMIT_MS, read(key)).catch(() => undefined) as Promise<T | undefined>;

/** Returns whether the value was saved. */
export async function savePreference(key: string, value: unknown): Promise<boolean> {
	const text = key === LOGGED_KEY ? String(value) : JSON.stringify(value);
	try {
		await within(LIMIT_MS, preferenceStore.set({ key, value: text }));
		return true;
	} catch (error) {
		console.warn(`"${key}" could not be stored and lasts only until the app closes.`, error);
		return false;
	}
}

export async function removePreference(key: string): Promise<void> {
	await within(LIMIT_MS, preferenceStore.remove({ key })).catch(() => {});
}
