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
const shownNotice = () => document.querySelector('.native-toast');

/** Shows a short toast message at the bottom of the screen, Android's native toast where available. */
export function showNotice(text: string): void {
	// Screen readers read Android's native toast aloud, but not that of iOS, where the app draws its own.
	if (getPlatform() === 'android') {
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

const topOf = (element: Element) => element.getBoundingClientRect().top;

/**
 * Top edge of the topmost popup or, without one, of the highest bar at the bottom of the page. Such bars
 * have the class "foot".
 */
function footTop(): number {
	const popup = [...document.querySelectorAll('.popup-layer:not([inert])')].at(-1);
	const frame = popup?.querySelector<HTMLElement>('.popup-frame, .popup-card');
	// Unlike the bounding box, `offsetTop` doesn't change during the opening animation.
	if (frame) return frame.offsetTop;
	const bars = [...(popup ?? document).querySelectorAll('.foot:not([inert], [inert] *)')];
	return Math.min(innerHeight - SCREEN_END_PX, ...bars.map(topOf));
}

/** Moves toasts above the popup or bar at the bottom of the screen, and off the button that was pressed. */
export function placeToasts(): void {
	for (const toast of document.querySelectorAll<HTMLElement>('.above-foot')) {
		const height = toast.offsetHeight + GAP_PX;
		let bottom = footTop();
		// After a tap, phones keep `:hover` on the button.
		for (const button of document.querySelectorAll('button:is(:hover, :focus)')) {
			const box = button.getBoundingClientRect();
			if (box.top < bottom && box.bottom > bottom - height) bottom = box.top;
		}
		toast.style.setProperty('--top', `${bottom - height}px`);
	}
}

/** Shows the toast again after a page reload. Android's native toast survives reloads by itself. */
export function keepNotices(): void {
	const kept = tabStorage.get<string>(STORAGE_KEY);
	if (kept) showNotice(kept);
	addEventListener('pagehide', () => {
		tabStorage.set(STORAGE_KEY, shownNotice()?.textContent ?? '');
	});
}
