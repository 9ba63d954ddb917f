import { tick } from 'svelte';
import { get, writable } from 'svelte/store';
import { mainScrollContainer } from '../stores.ts';
import { rememberPlace, returnToPlace } from './scroll-place.ts';

/** The root layout builds its page and popups anew whenever this changes. */
export const screensVersion = writable(0);

/** Shows the page and the popups over it again as they are for the user who uses the app now. */
export async function remountScreens(): Promise<void> {
	const { pathname } = location;
	const before = get(mainScrollContainer);
	if (before) rememberPlace(pathname, before);
	screensVersion.update((version) => version + 1);
	await tick();
	const scroller = get(mainScrollContainer);
	if (scroller) returnToPlace(pathname, scroller);
}
