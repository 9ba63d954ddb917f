import { Toast } from '@capacitor/toast';
import { getPlatform } from './device.ts';
import { tabStorage } from './tab-storage.ts';

const SHOWN_MS = 3500;
/** Minimum time that a toast stays visible, long enough to read it. */
const MIN_SHOWN_MS = 1500;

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
	element.className = 'native-toast';
	element.role = 'status';
	element.textContent = text;
	// A popover is displayed above all popups, also later ones. Older browsers lack the method.
	element.popover = 'manual';
	document.body.append(element);
	element.showPopover?.();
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

/** Shows the toast again after a page reload. Android's native toast survives reloads by itself. */
export function keepNotices(): void {
	const kept = tabStorage.get<string>(STORAGE_KEY);
	if (kept) showNotice(kept);
	addEventListener('pagehide', () => {
		tabStorage.set(STORAGE_KEY, shownNotice()?.textContent ?? '');
	});
}
