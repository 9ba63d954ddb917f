import { navigating } from '$app/state';
import { get } from 'svelte/store';
import { season } from '#lib/comics/season/season.svelte.ts';
import {
	APP_DIRECTORIES,
	deviceFiles,
	readDataJson,
	TABLET_MENU_DATA_PATH
} from '#lib/core/files.ts';
import { loadTranslations } from '#lib/core/i18n/i18n.ts';
import { refreshUser } from '#lib/core/api/users.ts';
import { pendingSignOut } from '#lib/core/session/sign-out.ts';
import { registerForPushNotifications } from '#lib/core/session/push-token.ts';
import { endSignedOutSessions } from '#lib/core/session/signed-out-sessions.ts';
import { loadPersistedStores } from '#lib/core/preferences.ts';
import { deviceInfo, logged, menuCollapsed, offlineNavigation, user } from '#lib/core/stores.ts';
import { readDeviceInfo } from '#lib/platform/device.ts';
import { lockPortrait } from '#lib/platform/screen.ts';
import { checkAppVersion } from './app-version.ts';
import { checkMaintenance } from './maintenance.ts';
import { watchNetwork } from './network.ts';
import { syncSearchIndex } from './search-index.ts';
import { createStep, inTime } from './step.ts';

let essentials: Promise<unknown> | undefined;

/**
 * Runs before each page. Only waits for data on the device that the first page needs; everything else is
 * loaded in the background.
 */
export async function startUp(path: string): Promise<void> {
	const texts = inTime(loadTranslations('it', path), 3000);
	const again = essentials !== undefined;
	essentials ??= readEssentials();
	await Promise.all([texts, essentials]);
	if (again) void readDevice().catch(() => {});
	void runSteps();
}

async function readEssentials() {
	const leaving = await pendingSignOut();
	if (leaving) {
		// Delete the data of the previous user before any of it can be read.
		const deleted = import('#lib/accounts/session.ts').then((session) =>
			session.deleteUserData(leaving)
		);
		await inTime(deleted, 10_000);
	}
	await inTime(loadPersistedStores(), 2000);
	void readMenu();
	await Promise.all([
		inTime(readDevice(), 1000),
		watchNetwork(() => void runSteps()),
		// Most pages of signed-in users need the username for their requests.
		get(logged) && !get(user).username ? inTime(refreshUser(), 4000) : undefined
	]);
}

async function readDevice() {
	deviceInfo.set(await readDeviceInfo());
}

async function readMenu() {
	menuCollapsed.set((await readDataJson<boolean>(TABLET_MENU_DATA_PATH)) === true);
}

const holdPortrait = createStep(1000, async () => {
	await lockPortrait();
	return true;
});

/** Directories within the app's own storage, which need no permission. */
const ensureDeviceDirectories = createStep(5000, async () => {
	const make = ([path, directory]: (typeof APP_DIRECTORIES)[number]) =>
		deviceFiles.mkdir({ path, directory, recursive: true });
	await Promise.allSettled(APP_DIRECTORIES.map(make));
	return true;
});

/**
 * Ends the sessions of users who have signed out. Must run before the device is registered for push
 * notifications again.
 */
const endSessions = createStep(3000, endSignedOutSessions);

const registerPushNotifications = createStep(5000, registerForPushNotifications);

const loadSeasonPassState = createStep(
	8000,
	() => season.load(),
	() => get(logged)
);

/** The version check is skipped during maintenance, because its alert would cover the downloads. */
async function checkService() {
	if (!get(offlineNavigation)) await checkMaintenance();
	if (!get(offlineNavigation)) await checkAppVersion();
}

let running = false;

/** Runs all startup steps. Those that have failed are repeated on the next navigation. */
async function runSteps() {
	if (running) return;
	running = true;
	// These run in parallel; the following steps depend on all of them.
	await Promise.all([holdPortrait(), ensureDeviceDirectories(), checkService()]);
	// Waits for the pending navigation, so that the remaining steps don't slow it down.
	await navigating.complete?.catch(() => {});
	if (!get(offlineNavigation)) {
		await endSessions();
		await Promise.all([registerPushNotifications(), syncSearchIndex(), loadSeasonPassState()]);
	}
	running = false;
}
