import { onMount } from 'svelte';

const usedIds: Record<string, true> = {};

/**
 * Returns a unique ID for a component's popup, because several components use the same key of the page
 * state. The ID is the same when the user returns to the page, so an open popup is restored.
 */
export function popupId(name: string): () => string {
	let id = $state('');
	// The ID is chosen in `onMount`, after a component that is being replaced has released its own.
	onMount(() => {
		let count = 1;
		while (usedIds[`${name}#${count}`]) count++;
		id = `${name}#${count}`;
		usedIds[id] = true;
		return () => delete usedIds[id];
	});
	return () => id;
}
