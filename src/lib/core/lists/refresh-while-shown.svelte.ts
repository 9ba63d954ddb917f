import { untrack } from 'svelte';
import { createSubscriber } from 'svelte/reactivity';
import { fromStore, get } from 'svelte/store';
import { remounts } from '../history/remount-screens.ts';
import { userId } from '../stores.ts';

const remountCount = fromStore(remounts);

/**
 * Returns a function to call in the getter of a list's items. While any component reads that getter,
 * `renew` runs whenever `isStale` becomes true, and after a guest has signed in.
 */
export function refreshWhileShown(isStale: () => boolean, renew: () => unknown): () => void {
	/** ID of the user for whom the items were loaded. */
	let loadedFor: string | undefined;
	return createSubscriber(() =>
		$effect.root(() => {
			$effect(() => {
				// Checks the user after each remount instead of on sign-in, because most lists don't outlive the
				// remount and would be reloaded for nothing.
				void remountCount.current;
				const user = get(userId);
				const isForOther = loadedFor !== undefined && loadedFor !== user;
				loadedFor = user;
				if (isStale() || isForOther) untrack(renew);
			});
		})
	);
}
