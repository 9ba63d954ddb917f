import { onDestroy } from 'svelte';

const taken = new Set<string>();

/**
 * Tells apart what several components open under one key of the page state, though they may show the
 * same thing. Whoever comes back to the page gets the same one again, and finds open what was.
 */
export function popupId(thing: string): string {
	let count = 1;
	while (taken.has(`${thing}#${count}`)) count++;
	const id = `${thing}#${count}`;
	taken.add(id);
	onDestroy(() => taken.delete(id));
	return id;
}
