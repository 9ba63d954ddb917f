/** Introduction that is displayed when the app is opened for the first time. */
import { get } from 'svelte/store';

import { afterStart } from '#lib/core/after-start.ts';
import { ONBOARDING_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { user } from '#lib/core/stores.ts';

/**
 * Whether the introduction is over. Kept in memory as well, to avoid a redirect loop if the device can't
 * store the file.
 */
let done = false;

export async function endIntroduction(): Promise<void> {
	done = true;
	await writeDataFile(ONBOARDING_DATA_PATH, { onboardingDone: true });
}

export async function needsIntroduction(): Promise<boolean> {
	if (done) return false;
	const hasAccount = get(user)._id !== undefined;
	done = hasAccount || (await readDataJson(ONBOARDING_DATA_PATH)) !== undefined;
	// Users with an account don't need the introduction, even after they sign out.
	if (hasAccount) void afterStart.then(endIntroduction);
	return !done;
}
