import { untrack } from 'svelte';
import { createSubscriber } from 'svelte/reactivity';

/**
 * Returns a function to call in the getter of a list's items. While any component reads that getter,
 * `renew` runs whenever `isOutdated` becomes true.
 */
export const refreshWhileShown = (isOutdated: () => boolean, renew: () => unknown): (() => void) =>
	createSubscriber(() =>
		$effect.root(() => {
			$effect(() => {
				if (isOutdated()) untrack(renew);
			});
		})
	);
