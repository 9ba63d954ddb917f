/**
 * Tells the frame whether somebody types, for which it hides its tab bar. The bar would come up under
 * a pointer that leaves the field to press a button, and take the click: it waits until that is over.
 */
import type { Writable } from 'svelte/store';

let pressing = false;
let afterPress: (() => void) | undefined;

function onRelease() {
	pressing = false;
	// The click comes before the next turn.
	setTimeout(() => {
		afterPress?.();
		afterPress = undefined;
	});
}

const page = globalThis.document;
page?.addEventListener('pointerdown', () => (pressing = true), true);
page?.addEventListener('pointerup', onRelease, true);
page?.addEventListener('pointercancel', onRelease, true);

export function setTyping(flag: Writable<boolean>, typing: boolean): void {
	afterPress = typing || !pressing ? undefined : () => flag.set(false);
	if (!afterPress) flag.set(typing);
}
