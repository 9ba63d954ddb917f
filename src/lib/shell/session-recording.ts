import { get } from 'svelte/store';
import { afterStart } from '#lib/core/after-start.ts';
import {
	PUBLIC_SESSION_RECORDING_KEY as key,
	PUBLIC_SESSION_RECORDING_URL as url
} from '#lib/core/config.ts';
import { offlineNavigation } from '#lib/core/stores.ts';

/** Nothing is recorded if the app was started offline. */
export async function startSessionRecording(): Promise<void> {
	if (!url || !key || get(offlineNavigation)) return;
	await afterStart;
	const { recordSession } = await import('#lib/platform/session-recording.ts');
	await recordSession({ url, key });
}
