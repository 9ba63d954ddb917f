import { page } from '$app/state';

import { onBackButton } from '#lib/core/back-button.ts';
import { historyStep } from '#lib/core/history-entry.ts';
import { goBack, isCovered, isStepping, undoStep } from '#lib/core/history.ts';

/** What closes the popup from outside; nothing where only its owner may, or while it closes. */
type WayOut = () => (() => void) | undefined;

/** Popups lie above the page in the order of their opening; only the topmost takes keys. */
interface Layer {
	element: HTMLElement;
	wayOut: WayOut;
	/** The history's entry at its opening. */
	step: number;
}

const FOCUSABLE =
	':is(a[href], button, input, select, textarea, [tabindex], [contenteditable=true]):not(:disabled, [tabindex="-1"])';

const DOUBLE_TAP_MS = 400;
const SLIP_PX = 24;

const layers: Layer[] = [];

let lastTap: MouseEvent | undefined;

/**
 * The second tap of a double tap is not for what a popup has put under the finger meanwhile, be it its
 * own next step: who taps twice on a choice has not paid for it.
 */
function dropSecondTap(event: MouseEvent) {
	const first = lastTap;
	lastTap = event;
	const top = layers.at(-1)?.element;
	// A key's click has no count, and no place.
	const isTap = event.isTrusted && event.detail > 0;
	if (!first || !isTap || !top?.contains(event.target as Node)) return;
	const distance = Math.hypot(event.clientX - first.clientX, event.clientY - first.clientY);
	const isSecond = event.timeStamp - first.timeStamp < DOUBLE_TAP_MS && distance < SLIP_PX;
	if (!isSecond || top.contains(first.target as Node)) return;
	event.preventDefault();
	event.stopImmediatePropagation();
}

// The first tap comes before any popup.
globalThis.document?.addEventListener('click', dropSecondTap, true);

function onKeydown(event: KeyboardEvent) {
	const top = layers.at(-1);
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

/** An entry was added for it: a step back shows at once what lies below, such as another series. */
const hasEntry = (layer: Layer) =>
	isCovered(page.state) && layer === layers.find(({ step }) => step === layer.step);

/** The phone's back button closes a popup too, unless that has steps of its own to go back. */
function answerBack(layer: Layer): boolean | void {
	if (layer !== layers.at(-1) || historyStep() !== layer.step) return false;
	if (hasEntry(layer)) return void goBack();
	const close = layer.wayOut();
	close?.();
	return close !== undefined;
}

/** So does a browser's, which has gone back already when it tells. To be called before the router. */
export async function answerStep(event: PopStateEvent): Promise<void> {
	const top = layers.at(-1);
	const step = historyStep();
	const isBack = top && step > 0 && step < top.step;
	if (!isBack || isStepping() || hasEntry(top) || !top.wayOut()) return;
	await undoStep(event, top.step - step);
	if (layers.includes(top)) top.wayOut()?.();
}

/**
 * Puts an element on top of the page, locks the page and moves the focus into the element's dialog.
 * The function it gives undoes that and lets the element leave, though its owner may be gone.
 */
export function raise(element: HTMLElement, wayOut: WayOut): () => void {
	const layer = { element, wayOut, step: historyStep() };
	const releaseBack = onBackButton(() => answerBack(layer));
	const opener = document.activeElement as HTMLElement | null;
	document.body.append(element);
	if (layers.push(layer) === 1) addEventListener('keydown', onKeydown);
	document.body.style.overflowY = 'hidden';
	element.querySelector<HTMLElement>('[role=dialog]')?.focus({ preventScroll: true });
	// The way in starts from a style that the browser has seen.
	void element.offsetHeight;

	return () => {
		releaseBack();
		layers.splice(layers.indexOf(layer), 1);
		if (layers.length === 0) {
			removeEventListener('keydown', onKeydown);
			document.body.style.overflowY = '';
		}
		const focused = document.activeElement;
		if (!focused || focused === document.body || element.contains(focused)) {
			opener?.focus({ preventScroll: true });
		}
		element.inert = true;
		void show(element, 0).then(() => element.remove());
	};
}
