import { get } from 'svelte/store';
import { accountDeleted, appRootElement, forceLogout, logged, user } from '../stores.ts';

/**
 * The service doesn't know the session any more. The app offers a new sign-in, and what the user was
 * doing waits for it: resolves to whether the same user is back.
 */
export async function renewSession(): Promise<boolean> {
	// Nobody could sign in again.
	if (get(accountDeleted)) return false;
	const { _id } = get(user);
	forceLogout.set(true);
	// Before the first page stands nobody can answer, and that page may wait for this very call.
	if (!get(appRootElement)) return false;
	await new Promise<void>((resolve) => {
		const stop = forceLogout.subscribe((ended) => {
			if (!ended) queueMicrotask(() => (stop(), resolve()));
		});
	});
	return get(logged) !== '' && get(user)._id === _id;
}
