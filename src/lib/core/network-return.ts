import { get } from 'svelte/store';
import { offlineNavigation } from './stores.ts';

/** Tells each time the network is back, until it is stopped. */
export function onNetworkReturn(tell: () => void): () => void {
	let wasOffline = false;
	return offlineNavigation.subscribe((offline) => {
		const isBack = wasOffline && !offline;
		wasOffline = offline;
		if (isBack) tell();
	});
}

/** Waits for as long as the network is away. */
export function untilOnline(): Promise<void> {
	if (!get(offlineNavigation)) return Promise.resolve();
	return new Promise((resolve) => {
		const stop = onNetworkReturn(() => {
			stop();
			resolve();
		});
	});
}

/** Waits for a network that has gone; false where it hasn't, or is away for longer than `limit` ms. */
export function returnsWithin(limit: number): Promise<boolean> {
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
