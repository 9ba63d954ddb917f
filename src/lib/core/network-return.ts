import { get } from 'svelte/store';
import { offlineNavigation } from './stores.ts';

/** Calls `tell` whenever the device is online again. Returns the function that unsubscribes. */
export function onNetworkReturn(tell: () => void): () => void {
	let wasOffline = false;
	return offlineNavigation.subscribe((offline) => {
		const isBack = wasOffline && !offline;
		wasOffline = offline;
		if (isBack) tell();
	});
}

/** Resolves when the device is online. */
export function untilOnline(): Promise<void> {
	if (!get(offlineNavigation)) return Promise.resolve();
	return new Promise((resolve) => {
		const stop = onNetworkReturn(() => {
			stop();
			resolve();
		});
	});
}

/**
 * Resolves to true when a lost connection is back, and to false if it wasn't lost or takes longer than
 * `limit` ms.
 */
export function reconnectsWithin(limit: number): Promise<boolean> {
	if (navigator.onLine) return Promise.resolve(false);
	return new Promise((resolve) => {
		const stop = onNetworkReturn(() => end(true));
		const timer = setTimeout(() => end(false), limit);

		function end(isBack: boolean) {
			stop();
			clearTimeout(timer);
			resolve(isBack);
		}
	});
}
