import { untrack } from 'svelte';
import { createSubscriber } from 'svelte/reactivity';
import { fromStore } from 'svelte/store';
import { userId } from '../stores.ts';

const currentUser = fromStore(userId);

/**
 * Returns a function to call in the getter of a list's items. While any component reads that getter,
 * `renew` runs whenever `isOutdated` becomes true, and after a guest has signed in.
 */
export function refreshWhileShown(isOutdated: () => boolean, renew: () => unknown): () => void {
	/** ID of the user for whom the items were loaded. */
	let loadedFor: string | undefined;
	return createSubscriber(() =>
		$effect.root(() => {
			$effect(() => {
				const isForOther = loadedFor !== undefined && loadedFor !== currentUser.current;
				loadedFor = currentUser.current;
				if (isOutdated() || isForOther) untrack(renew);
			});
		})
	);
}
