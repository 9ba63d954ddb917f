import { get } from 'svelte/store';
import { appRootElement, forceLogout, leaving } from '../stores.ts';

/**
 * Asks the user to sign in again after the session has expired. Resolves to true if the same user did, so
 * that the failed request can be repeated. For another user the app restarts.
 */
export async function renewSession(): Promise<boolean> {
	if (get(leaving)) return false;
	forceLogout.set(true);
	// The sign-in popup needs the root layout, whose `load` may itself be waiting for this request.
	if (!get(appRootElement)) return false;
	await new Promise<void>((resolve) => {
		const stop = forceLogout.subscribe((ended) => {
			if (!ended) queueMicrotask(() => (stop(), resolve()));
		});
	});
	return true;
}
