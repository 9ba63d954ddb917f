import { untrack } from 'svelte';
import { createSubscriber } from 'svelte/reactivity';

/**
 * For the getter of what a list holds: as long as something on the screen reads that, `renew` runs
 * whenever `isOutdated` says so.
 */
export const refreshWhileShown = (isOutdated: () => boolean, renew: () => unknown): (() => void) =>
	createSubscriber(() =>
		$effect.root(() => {
			$effect(() => {
				if (isOutdated()) untrack(renew);
			});
		})
	);
