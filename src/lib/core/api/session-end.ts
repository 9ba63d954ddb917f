import { get } from 'svelte/store';
import { appRootElement, forceLogout, leaving } from '../stores.ts';

/**
 * The service doesn't know the session any more. The app offers a new sign-in, and what the user was
 * doing waits until they are back; whoever else comes finds the app loaded anew.
 */
export async function renewSession(): Promise<boolean> {
	if (get(leaving)) return false;
	forceLogout.set(true);
	// Before the first page stands nobody can answer, and that page may wait for this very call.
	if (!get(appRootElement)) return false;
	await new Promise<void>((resolve) => {
		const stop = forceLogout.subscribe((ended) => {
			if (!ended) queueMicrotask(() => (stop(), resolve()));
		});
	});
	return true;
}
