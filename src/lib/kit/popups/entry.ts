/**
 * What a popup is to the history. A step back leaves its entry and so closes it; whatever else closes
 * it leaves the entry too.
 */
import { getContext, onDestroy, setContext } from 'svelte';

import { closePopup, goBack } from '#lib/core/history/history.ts';
import type { PageState } from '#lib/core/records.ts';

export interface PopupEntry {
	/** Ends the popup, with whatever was opened above it. */
	leave: () => Promise<unknown>;
	/** Answers the phone's back button: the popup may have steps of its own. */
	back: () => unknown;
	/** The popup is the page itself, and stays as long as that does. */
	isPage?: true;
}

interface Offer {
	entry: PopupEntry;
	taken: boolean;
}

export const ENTRY = Symbol('entry');

/** Gives the entry to the first popup inside; those that open in it later have none. */
export const offerEntry = (entry: PopupEntry) => setContext<Offer>(ENTRY, { entry, taken: false });

/** A page that looks like a popup: what closes that leaves the page. */
export const offerPage = (back: () => unknown) =>
	offerEntry({ leave: async () => back(), back, isPage: true });

/** The entry of the popup that the page state's `key` opens; `value` says which one it is. */
export const entryOf = <Key extends keyof PageState>(
	key: Key,
	value: PageState[Key]
): PopupEntry => ({ leave: () => closePopup(key, value), back: () => goBack() });

/** Call it where the popup's component starts: the function takes the entry if it is still free. */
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
