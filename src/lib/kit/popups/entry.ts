/**
 * Connects popups with their history entries: going back closes the popup, and closing the popup leaves
 * its history entry.
 */
import { getContext, onDestroy, setContext } from 'svelte';

import { closePopup, goBack } from '#lib/core/history/history.ts';
import type { PageState } from '#lib/core/records.ts';

export interface PopupEntry {
	/** Key of the page state that opens the popup. */
	key?: keyof PageState;
	/** When the popup's history entry was displayed, before the popup's code was loaded. */
	shownAt?: number;
	/** Closes the popup and all popups above it. */
	leave: () => Promise<unknown>;
	/** Called by the phone's back button. Some popups go back one of their own steps instead of closing. */
	back: () => unknown;
	/** The popup is the page itself, so it can't close without leaving the page. */
	isPage?: true;
}

interface Offer {
	entry: PopupEntry;
	taken: boolean;
}

export const ENTRY = Symbol('entry');

/** Provides a history entry to the first popup inside the component. Popups opened later get none. */
export const provideEntry = (entry: PopupEntry) =>
	setContext<Offer>(ENTRY, { entry, taken: false });

/** For a page that looks like a popup: closing it goes back to the previous page. */
export const providePage = (back: () => unknown) =>
	provideEntry({ leave: async () => back(), back, isPage: true });

/** History entry of the popup whose `key` is in the page state. */
export const entryOf = <Key extends keyof PageState>(
	key: Key,
	value: PageState[Key]
): PopupEntry => ({
	key,
	shownAt: performance.now(),
	leave: () => closePopup(key, value),
	back: () => goBack()
});

/**
 * Must be called while the component is initialised. The returned function takes the entry, unless
 * another popup has.
 */
export function getEntry(): () => PopupEntry | undefined {
	const offer = getContext<Offer | undefined>(ENTRY);
	let own: PopupEntry | undefined;
	onDestroy(() => {
		if (offer && own) offer.taken = false;
	});
	return () => {
		if (offer && !offer.taken) {
			offer.taken = true;
			own = offer.entry;
		}
		return own;
	};
}
