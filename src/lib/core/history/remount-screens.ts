import { tick } from 'svelte';
import { get, writable } from 'svelte/store';
import { mainScrollContainer } from '../stores.ts';
import { holdScrollPosition, saveScrollPosition, restoreScrollPosition } from './scroll-place.ts';

/** Key of the root layout's page and popups: a new value remounts them. */
export const screensVersion = writable(0);
/** Number of completed remounts. Unlike `screensVersion`, it changes after the old components are destroyed. */
export const remounts = writable(0);
/** True while `remountScreens` creates the new components. */
export const isRemounting = () => get(screensVersion) !== get(remounts);

/** Scroll containers of each open popup, in the order of opening. Popups that are closing are inert. */
const popupScrollers = () =>
	Array.from(document.querySelectorAll('.popup-layer:not([inert])'), (popup) => [
		...popup.querySelectorAll('.overflow-y-auto')
	]);

/** Scroll positions of `popupScrollers` in px. */
let popupPlaces: number[][] = [];

/**
 * Saves the scroll positions of the page and its popups for `remountScreens`. Call it before the user
 * changes, because some lists are then empty until the new user's data is loaded.
 */
export function saveScrollPositions(): void {
	const scroller = get(mainScrollContainer);
	if (scroller) saveScrollPosition(location.pathname, scroller);
	popupPlaces = popupScrollers().map((popup) => popup.map(({ scrollTop }) => scrollTop));
}

/** Remounts the page and its popups after the user has changed, and restores the scroll positions. */
export async function remountScreens(): Promise<void> {
	screensVersion.update((version) => version + 1);
	await tick();
	remounts.update((count) => count + 1);
	const scroller = get(mainScrollContainer);
	if (scroller) restoreScrollPosition(location.pathname, scroller);
	for (const [popup, scrollers] of popupScrollers().entries()) {
		for (const [index, scroller] of scrollers.entries()) {
			const place = popupPlaces[popup]?.[index];
			if (place) holdScrollPosition(scroller, place);
		}
	}
}
