import { onMount } from 'svelte';

const taken: Record<string, true> = {};

/**
 * Tells apart what several components open under one key of the page state, though they may show the
 * same thing. Whoever comes back to the page gets the same one again, and finds open what was.
 */
export function popupId(thing: string): () => string {
	let id = $state('');
	// By then the card that this one replaces has gone: a turned tablet may draw it anew.
	onMount(() => {
		let count = 1;
		while (taken[`${thing}#${count}`]) count++;
		id = `${thing}#${count}`;
		taken[id] = true;
		return () => delete taken[id];
	});
	return () => id;
}
