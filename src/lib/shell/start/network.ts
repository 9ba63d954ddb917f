import { navigating, page } from '$app/state';
import { get } from 'svelte/store';
import { sleep } from '#lib/core/helpers.ts';
import { hidePage } from '#lib/core/history/history.ts';
import { savePreference } from '#lib/core/preferences.ts';
import { logged, offlineNavigation, panicMode } from '#lib/core/stores.ts';
import { isConnected, onConnectionChange } from '#lib/platform/network.ts';
import { needsOfflinePage } from './network-rules.ts';
import { inTime } from './step.ts';

/** Time in ms to wait for a pending navigation. */
const OPENING_MS = 1000;

let watching = false;

/** Keeps `offlineNavigation` up to date. `onReturn` is called when the device is online again. */
export async function watchNetwork(onReturn: () => void): Promise<void> {
	if (watching) return;
	watching = true;
	onConnectionChange(async (connected) => {
		const wasOffline = get(offlineNavigation);
		const offline = !connected || get(panicMode);
		offlineNavigation.set(offline);
		void savePreference('offlineNavigation', offline);
		if (!offline) onReturn();
		// Waits for the pending navigation, because its target may be a page that works offline.
		await Promise.race([navigating.complete, sleep(OPENING_MS)]).catch(() => {});
		const change = {
			wasOffline,
			offline: get(offlineNavigation),
			route: page.route.id ?? '',
			signedIn: get(logged) !== ''
		};
		if (needsOfflinePage(change)) void hidePage();
	});
	await inTime(
		isConnected().then((connected) => offlineNavigation.set(!connected)),
		1000
	);
}
