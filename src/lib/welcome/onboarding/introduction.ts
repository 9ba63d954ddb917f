/** The introduction is for those who open the app for the first time. */
import { get } from 'svelte/store';

import { afterStart } from '#lib/core/after-start.ts';
import { ONBOARDING_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { user } from '#lib/core/stores.ts';

/** Also when the device couldn't keep it: nobody is led in a circle. */
let done = false;

export async function endIntroduction(): Promise<void> {
	done = true;
	await writeDataFile(ONBOARDING_DATA_PATH, { onboardingDone: true });
}

export async function needsIntroduction(): Promise<boolean> {
	if (done) return false;
	const isMember = get(user)._id !== undefined;
	done = isMember || (await readDataJson(ONBOARDING_DATA_PATH)) !== undefined;
	// Who has an account knows the app, also when they have signed out.
	if (isMember) void afterStart.then(endIntroduction);
	return !done;
}
