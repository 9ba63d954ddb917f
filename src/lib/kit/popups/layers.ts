import { writable } from 'svelte/store';

import { onBackButton } from '#lib/core/history/back-button.ts';
import { isPageHidden, isStepping, stepsBack, undoStep } from '#lib/core/history/history.ts';
import { hideNotice } from '#lib/platform/notice.ts';
import type { PopupEntry } from './entry.ts';
import { followSteps } from './focus-steps.ts';

/** What closes the popup from outside; nothing where only its owner may, or while it closes. */
type WayOut = () => (() => void) | undefined;

/** Popups lie above the page in the order of their opening; only the topmost takes keys. */
interface Layer {
	element: HTMLElement;
	wayOut: WayOut;
	entry: PopupEntry | undefined;
	/** Gets the focus back. */
	opener: HTMLElement | null | undefined;
}

const FOCUSABLE =
	':is(a[href], button, input, select, textarea, [tabindex], [contenteditable=true]):not(:disabled, [tabindex="-1"])';

const layers: Layer[] = [];
/** Whether a popup is open. */
export const covered = writable(false);

const dialogOf = (layer?: Layer) => layer?.element.querySelector<HTMLElement>('[role=dialog]');

/** The popup that the user has before them. */
const topLayer = () => (isPageHidden() ? undefined : layers.at(-1));

function onKeydown(event: KeyboardEvent) {
	const top = topLayer();
	if (!top || event.defaultPrevented) return;
	if (event.key === 'Escape') top.wayOut()?.();
	if (event.key === 'Tab') keepFocusInside(event, top.element);
}

function keepFocusInside(event: KeyboardEvent, element: HTMLElement) {
	const stops = [...element.querySelectorAll<HTMLElement>(FOCUSABLE)].filter(
		(stop) => stop.getClientRects().length > 0
	);
	const [first, last] = event.shiftKey ? [stops.at(-1), stops[0]] : [stops[0], stops.at(-1)];
	const focused = document.activeElement;
	const atEdge = focused === last || (event.shiftKey && focused?.role === 'dialog');
	if (first && element.contains(focused) && !atEdge) return;
	event.preventDefault();
	first?.focus();
}

/** Shows a popup so far, with the motion that its style gives it, and resolves once it rests. */
export async function show(element: HTMLElement, shown: number): Promise<void> {
	const parts = [...element.children] as HTMLElement[];
	for (const part of parts) part.style.setProperty('--shown', String(shown));
	const motions = parts.flatMap((part) => part.getAnimations());
	await Promise.allSettled(motions.map((motion) => motion.finished));
}

/** The phone's back button closes the popup on top, if that may be closed; what lies below waits. */
function answerBack(layer: Layer): boolean | void {
	if (layer !== layers.at(-1)) return false;
	if (layer.entry) layer.entry.back();
	else layer.wayOut()?.();
}

/**
 * So does a browser's, which has gone back already when it tells: by itself from an entry, and in vain
 * where the popup has none. To be called before the router.
 */
export async function answerStep(event: PopStateEvent): Promise<void> {
	const top = topLayer();
	const back = stepsBack();
	if (!top || top.entry || isStepping() || back <= 0) return;
	await undoStep(event, back);
	if (top === layers.at(-1)) top.wayOut()?.();
}

/**
 * Puts an element on top of the page, locks the page and moves the focus into the element's dialog.
 * The function it gives undoes that, once, and lets the element leave, though its owner may be gone.
 */
export function raise(element: HTMLElement, wayOut: WayOut, entry?: PopupEntry): () => void {
	const focused = document.activeElement as HTMLElement | null;
	// A button that has gone with its step has left the focus nowhere.
	const opener = focused === document.body ? dialogOf(layers.at(-1)) : focused;
	const layer: Layer = { element, wayOut, entry, opener };
	const releaseBack = onBackButton(() => answerBack(layer));
	document.body.append(element);
	hideNotice();
	if (layers.push(layer) === 1) addEventListener('keydown', onKeydown);
	covered.set(true);
	document.body.style.overflowY = 'hidden';
	const dialog = dialogOf(layer);
	const stay = dialog && followSteps(dialog);
	dialog?.focus({ preventScroll: true });
	// The way in starts from a style that the browser has seen.
	void element.offsetHeight;

	return () => {
		if (!layers.includes(layer)) return;
		releaseBack();
		stay?.();
		layers.splice(layers.indexOf(layer), 1);
		if (layers.length === 0) {
			removeEventListener('keydown', onKeydown);
			document.body.style.overflowY = '';
			covered.set(false);
		}
		const focused = document.activeElement;
		if (!focused || focused === document.body || element.contains(focused)) {
			layer.opener?.focus({ preventScroll: true });
		}
		// What was opened from here is still above the page, and goes back there.
		for (const above of layers)
			if (element.contains(above.opener ?? null)) above.opener = layer.opener;
		element.inert = true;
		void show(element, 0).then(() => element.remove());
	};
}
