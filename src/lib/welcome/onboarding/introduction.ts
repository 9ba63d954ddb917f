/** The introduction is for those who open the app for the first time. */
import { get } from 'svelte/store';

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
	done = (await readDataJson(ONBOARDING_DATA_PATH)) !== undefined;
	// Who has an account knows the app.
	if (!done && get(user)._id) await endIntroduction();
	return !done;
}
