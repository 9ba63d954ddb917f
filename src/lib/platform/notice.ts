import { Toast } from '@capacitor/toast';
import { getPlatform } from './device.ts';
import { tabStorage } from './tab-storage.ts';

const SHOWN_MS = 3500;
/** Minimum time that a toast stays visible, long enough to read it. */
const MIN_SHOWN_MS = 1500;

/** Space between a toast and what is below it. */
const GAP_PX = 8;
/** Space below a toast on screens without a bar, which keeps it off the phone's home indicator. */
const SCREEN_END_PX = 40;

const STORAGE_KEY = 'notice';
let shownAt = 0;
let nativeText = '';
const shownNotice = () => document.querySelector('.native-toast');

/** Shows a short toast message at the bottom of the screen, Android's native toast where available. */
export function showNotice(text: string): void {
	// Screen readers read Android's native toast aloud, but not that of iOS, where the app draws its own.
	if (getPlatform() === 'android') {
		// Native toasts don't replace each other, so several failed requests would repeat the same message.
		if (text === nativeText && performance.now() < shownAt + SHOWN_MS) return;
		nativeText = text;
		shownAt = performance.now();
		void Toast.show({ text, duration: 'long', position: 'bottom' });
		return;
	}
	shownNotice()?.remove();
	shownAt = performance.now();
	const element = document.createElement('div');
	element.className = 'native-toast above-foot';
	element.role = 'status';
	element.textContent = text;
	// A popover is displayed above all popups, also later ones. Older browsers lack the method.
	element.popover = 'manual';
	document.body.append(element);
	element.showPopover?.();
	placeToasts();
	setTimeout(() => element.remove(), SHOWN_MS);
}

/**
 * Removes the toast, so that it doesn't cover a popup that opens, but not before it could be read.
 * Android's native toast can't be removed.
 */
export function hideNotice(): void {
	const notice = shownNotice();
	if (notice) setTimeout(() => notice.remove(), shownAt + MIN_SHOWN_MS - performance.now());
}

let pressed: Element[] = [];
let nextFrame = 0;

/**
 * Keeps toasts above the topmost popup or the bar at the bottom of the page, and off each other, the
 * button that was pressed and the focused input. Must be called when a toast appears.
 */
export function placeToasts(): void {
	// After a tap, phones keep `:hover` on the button.
	pressed = [...document.querySelectorAll('button:is(:hover, :focus):not(.above-foot *)')];
	cancelAnimationFrame(nextFrame);
	updatePlaces();
}

function updatePlaces(): void {
	const toasts = document.querySelectorAll<HTMLElement>('.above-foot');
	if (toasts.length === 0) {
		// Removed buttons would keep their whole page in memory.
		pressed = [];
		return;
	}
	const boxesOf = (elements: Iterable<Element>) =>
		Array.from(elements, (element) => element.getBoundingClientRect());
	const popup = [...document.querySelectorAll('.popup-layer:not([inert])')].at(-1);
	const frame = popup?.querySelector<HTMLElement>('.popup-frame, .popup-card');
	const bars = (popup ?? document).querySelectorAll('.foot:not([inert], [inert] *)');
	// Phones' keyboards cover the end of the page, but not of the visual viewport.
	const screenEnd = visualViewport!.offsetTop + visualViewport!.height - SCREEN_END_PX;
	const end = Math.min(screenEnd, ...boxesOf(bars).map(({ top }) => top));
	const inputs = document.querySelectorAll(':is(input, textarea, [contenteditable]):focus');
	const taken = boxesOf([...pressed, ...inputs]);
	for (const toast of toasts) {
		const height = toast.offsetHeight + GAP_PX;
		const start = parseFloat(getComputedStyle(toast).marginTop);
		// Unlike the popup's bounding box, `offsetTop` doesn't change during the opening animation.
		const best = Math.max(start, Math.min(end, frame?.offsetTop ?? end) - height);
		let top = best;
		const isTaken = () => taken.some((box) => box.top < top + height && box.bottom > top);
		while (isTaken() && top > start) top--;
		while (isTaken() && top < end - height) top++;
		// Long texts that are being written can take the whole screen.
		if (isTaken()) top = best;
		taken.push(new DOMRect(0, top, 0, height));
		const offset = `${top - start}px`;
		if (toast.style.getPropertyValue('--top') !== offset) toast.style.setProperty('--top', offset);
	}
	nextFrame = requestAnimationFrame(updatePlaces);
}

/** Shows the toast again after a page reload. Android's native toast survives reloads by itself. */
export function restoreNotice(): void {
	const kept = tabStorage.get<string>(STORAGE_KEY);
	if (kept) showNotice(kept);
	addEventListener('pagehide', () => {
		tabStorage.set(STORAGE_KEY, shownNotice()?.textContent ?? '');
	});
}
