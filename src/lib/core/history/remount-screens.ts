import { tick } from 'svelte';
import { get, writable } from 'svelte/store';
import { mainScrollContainer } from '../stores.ts';
import { saveScrollPosition, restoreScrollPosition } from './scroll-position.ts';

/** Key of the root layout's page and popups: a new value remounts them. */
export const screensVersion = writable(0);
/** Number of completed remounts. Unlike `screensVersion`, it changes after the old components are destroyed. */
export const remounts = writable(0);
/** True while `remountScreens` creates the new components. */
export const isRemounting = () => get(screensVersion) !== get(remounts);

/**
 * Saves the page's scroll position for `remountScreens`. Call it before the user changes, because some
 * lists are then empty until the new user's data is loaded.
 */
export function savePagePosition(): void {
	const scroller = get(mainScrollContainer);
	if (scroller) saveScrollPosition(location.pathname, scroller);
}

/** Remounts the page and its popups after the user has changed, and restores the scroll position. */
export async function remountScreens(): Promise<void> {
	screensVersion.update((version) => version + 1);
	await tick();
	remounts.update((count) => count + 1);
	const scroller = get(mainScrollContainer);
	if (scroller) restoreScrollPosition(location.pathname, scroller);
}
