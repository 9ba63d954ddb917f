import { page } from '$app/state';
import { get } from 'svelte/store';
import { hidePage } from '#lib/core/history/history.ts';
import { savePreference } from '#lib/core/preferences.ts';
import { logged, offlineNavigation, panicMode } from '#lib/core/stores.ts';
import { isConnected, onConnectionChange } from '#lib/platform/network.ts';
import { hidesPage } from './network-rules.ts';
import { inTime } from './step.ts';

let watching = false;

/** Keeps the offline value in step with the network. */
export async function watchNetwork(onReturn: () => void): Promise<void> {
	if (watching) return;
	watching = true;
	onConnectionChange((connected) => {
		const wasOffline = get(offlineNavigation);
		const offline = !connected || get(panicMode);
		offlineNavigation.set(offline);
		void savePreference('offlineNavigation', offline);
		const change = {
			wasOffline,
			offline,
			route: page.route.id ?? '',
			signedIn: get(logged) !== ''
		};
		if (hidesPage(change)) void hidePage();
		if (!offline) onReturn();
	});
	await inTime(
		isConnected().then((connected) => offlineNavigation.set(!connected)),
		1000
	);
}
