import { navigating, page } from '$app/state';
import { get } from 'svelte/store';
import { sleep } from '#lib/core/helpers.ts';
import { hidePage } from '#lib/core/history/history.ts';
import { savePreference } from '#lib/core/preferences.ts';
import { logged, offlineNavigation, panicMode } from '#lib/core/stores.ts';
import { isConnected, onConnectionChange } from '#lib/platform/network.ts';
import { hidesPage } from './network-rules.ts';
import { inTime } from './step.ts';

/** A page that is opening gets so long to come. */
const OPENING_MS = 1000;

let watching = false;

/** Keeps the offline value in step with the network. */
export async function watchNetwork(onReturn: () => void): Promise<void> {
	if (watching) return;
	watching = true;
	onConnectionChange(async (connected) => {
		const wasOffline = get(offlineNavigation);
		const offline = !connected || get(panicMode);
		offlineNavigation.set(offline);
		void savePreference('offlineNavigation', offline);
		if (!offline) onReturn();
		// The offline page would take its place, though it may be one that stays.
		await Promise.race([navigating.complete, sleep(OPENING_MS)]).catch(() => {});
		const change = {
			wasOffline,
			offline: get(offlineNavigation),
			route: page.route.id ?? '',
			signedIn: get(logged) !== ''
		};
		if (hidesPage(change)) void hidePage();
	});
	await inTime(
		isConnected().then((connected) => offlineNavigation.set(!connected)),
		1000
	);
}
