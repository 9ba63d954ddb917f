/** The stack of open popups: their order, the focus, and which one handles keys and the back button. */
import { page } from '$app/state';
import { untrack } from 'svelte';
import { writable } from 'svelte/store';

import { onBackButton } from '#lib/core/history/back-button.ts';
import { historyStep } from '#lib/core/history/history-entry.ts';
import {
	isPageHidden,
	isAppNavigating,
	isReturning,
	stepsBack,
	undoNavigation
} from '#lib/core/history/history.ts';
import { isRemounting } from '#lib/core/history/remount-screens.ts';
import { restoreScrollPosition, saveScrollPosition } from '#lib/core/history/scroll-position.ts';
import { hideNotice } from '#lib/platform/notice.ts';
import type { PopupEntry } from './entry.ts';
import { followSteps } from './focus-steps.ts';

/**
 * Returns the function that closes the popup on Escape or Back; undefined if users can't close it now.
 */
type CloseAction = () => (() => void) | undefined;

/** Open popup. Popups are stacked in the order of opening; only the topmost one handles keys. */
interface Layer {
	element: HTMLElement;
	closeAction: CloseAction;
	entry: PopupEntry | undefined;
	raisedAt: number;
	/** Element that gets the focus when the popup closes. */
	opener: HTMLElement | null | undefined;
	/** Missing if the popup isn't a dialog. */
	steps?: ReturnType<typeof followSteps> | null;
}

const FOCUSABLE =
	':is(a[href], button, input, select, textarea, [tabindex], [contenteditable=true]):not(:disabled, [tabindex="-1"], [inert] *)';

const layers: Layer[] = [];
/** Whether any popup is open. */
export const covered = writable(false);

const dialogOf = (layer?: Layer) => layer?.element.querySelector<HTMLElement>('[role=dialog]');

/** Topmost popup; undefined while the offline page covers the app. */
const topLayer = () => (isPageHidden() ? undefined : layers.at(-1));

function onKeydown(event: KeyboardEvent) {
	const top = topLayer();
	if (!top || event.defaultPrevented) return;
	if (event.key === 'Escape') top.closeAction()?.();
	if (event.key === 'Tab') trapFocus(event, top);
}

/** Browsers only stop at one radio button of a group: the focused or the checked one. */
const isSkippedRadio = (stop: HTMLElement, focused?: Element | null) =>
	stop instanceof HTMLInputElement &&
	stop.type === 'radio' &&
	!stop.checked &&
	[...document.getElementsByName(stop.name)].some(
		(one) => one === focused || one.matches(':checked')
	);

function trapFocus(event: KeyboardEvent, { element, steps }: Layer) {
	// Buttons lose the focus while they are busy, and search fields after Enter.
	const isLost = document.activeElement === document.body;
	const focused = isLost ? steps?.lastFocused() : document.activeElement;
	// The focused element may not be a stop itself, for example the dialog or a heading.
	const stops = [...element.querySelectorAll<HTMLElement>('*')].filter(
		(stop) =>
			(stop === focused || (stop.matches(FOCUSABLE) && !isSkippedRadio(stop, focused))) &&
			stop.getClientRects().length > 0
	);
	if (event.shiftKey) stops.reverse();
	const place = stops.findIndex((stop) => stop === focused);
	if (!isLost && place >= 0 && place < stops.length - 1) return;
	event.preventDefault();
	stops[(place + 1) % stops.length]?.focus();
}

/** Sets the visible fraction (0–1) of a popup and resolves after the CSS transition. */
export async function show(element: HTMLElement, shown: number): Promise<void> {
	const parts = [...element.children] as HTMLElement[];
	for (const part of parts) part.style.setProperty('--shown', String(shown));
	const motions = parts.flatMap((part) => part.getAnimations());
	await Promise.allSettled(motions.map((motion) => motion.finished));
}

/** Handles the phone's back button. */
function handleBackButton(): void {
	const top = layers.at(-1);
	if (top?.entry) top.entry.back();
	else top?.closeAction()?.();
}

/**
 * Handles the browser's back button for a popup without a history entry: undoes the navigation and closes
 * the popup. Must be registered before SvelteKit's router.
 */
export async function handleBrowserBack(event: PopStateEvent): Promise<void> {
	const top = topLayer();
	const back = stepsBack();
	if (!top || top.entry || isAppNavigating() || back <= 0) return;
	await undoNavigation(event, back);
	if (top === layers.at(-1)) top.closeAction()?.();
}

/**
 * Returns the position of a new popup in `layers`. Going back to a page recreates all its popups in any
 * order, but the keys of the page state are in the order of opening.
 */
function findPosition(entry: PopupEntry | undefined): number {
	if (!entry) return layers.length;
	const keys: string[] = untrack(() => Object.keys(page.state));
	// A page that looks like a popup has no key, and is below all popups.
	const orderOf = ({ key }: PopupEntry) => keys.indexOf(key ?? '');
	const above = layers.findIndex((layer) =>
		layer.entry
			? orderOf(layer.entry) > orderOf(entry)
			: // Another popup, such as the sign-in, may have opened while this popup's code was loading.
				layer.raisedAt > (entry.shownAt ?? Infinity)
	);
	return above < 0 ? layers.length : above;
}

const scrollersOf = (popup: Element) => [
	...popup.querySelectorAll<HTMLElement>('.overflow-y-auto')
];

const scrollKey = ({ key }: PopupEntry, scroller: number) => `${historyStep()} ${key} ${scroller}`;

/** Saves the scroll positions of all open popups. Call it before a new history entry is added. */
export function savePopupScroll(): void {
	for (const { element, entry } of layers) {
		if (!entry?.key) continue;
		for (const [index, scroller] of scrollersOf(element).entries())
			saveScrollPosition(scrollKey(entry, index), scroller);
	}
}

/**
 * Restores the scroll position of a popup that Back shows again, or that a sign-in has recreated. Series and
 * lists of messages then correct it, because their content also grows above it.
 */
function restorePopupScroll(popup: Element, entry: PopupEntry): void {
	if (!isReturning() && !isRemounting()) return;
	for (const [index, scroller] of scrollersOf(popup).entries())
		restoreScrollPosition(scrollKey(entry, index), scroller);
}

/**
 * Moves a popup's element to the end of the body, locks the page's scrolling and focuses the topmost
 * dialog. The returned function undoes this and removes the element after the closing animation, even if
 * its component is already destroyed.
 */
export function raise(
	element: HTMLElement,
	closeAction: CloseAction,
	entry?: PopupEntry
): () => void {
	const focused = document.activeElement as HTMLElement | null;
	// If the clicked button has been removed, the focus must return to the popup below.
	const opener = focused === document.body ? dialogOf(layers.at(-1)) : focused;
	const layer: Layer = { element, closeAction, entry, raisedAt: performance.now(), opener };
	const releaseBack = onBackButton(handleBackButton);
	const position = findPosition(entry);
	if (position < layers.length) layers[position]!.element.before(element);
	else document.body.append(element);
	hideNotice();
	layers.splice(position, 0, layer);
	if (layers.length === 1) addEventListener('keydown', onKeydown);
	covered.set(true);
	document.body.style.overflowY = 'hidden';
	const dialog = dialogOf(layer);
	layer.steps = dialog && followSteps(dialog, () => layer === layers.at(-1));
	if (layer === layers.at(-1)) dialog?.focus({ preventScroll: true });
	// Forces a layout, because the opening transition needs an initial style to start from.
	void element.offsetHeight;
	if (entry?.key) restorePopupScroll(element, entry);

	return () => {
		if (!layers.includes(layer)) return;
		releaseBack();
		layer.steps?.stop();
		layers.splice(layers.indexOf(layer), 1);
		if (layers.length === 0) {
			removeEventListener('keydown', onKeydown);
			document.body.style.overflowY = '';
			covered.set(false);
		}
		const focused = document.activeElement;
		if (!focused || focused === document.body || element.contains(focused)) {
			const below = layers.at(-1);
			// If Back has recreated both popups, the popup below doesn't contain the opener any more.
			const hasOpener = !below || below.element.contains(layer.opener ?? null);
			(hasOpener ? layer.opener : dialogOf(below))?.focus({ preventScroll: true });
		}
		// Popups that were opened from the closing popup must return the focus to its opener instead.
		for (const above of layers)
			if (element.contains(above.opener ?? null)) above.opener = layer.opener;
		element.inert = true;
		void show(element, 0).then(() => element.remove());
	};
}
