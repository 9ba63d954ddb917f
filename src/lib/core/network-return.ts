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
