import { Toast } from '@capacitor/toast';
import { getPlatform } from './device.ts';
import { tabStorage } from './tab-storage.ts';

const SHOWN_MS = 3500;
/** So long takes a look at it. */
const SEEN_MS = 1500;

const KEPT_KEY = 'notice';
let shownAt = 0;
const shownNotice = () => document.querySelector('.native-toast');

/** A short message at the bottom of the screen: Android's own, elsewhere drawn by the app. */
export function showNotice(text: string): void {
	// The iPhone's is not read out.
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
	// Lies above popups that open later too. Older browsers know nothing of it.
	element.popover = 'manual';
	document.body.append(element);
	element.showPopover?.();
	setTimeout(() => element.remove(), SHOWN_MS);
}

/**
 * The message of one tap would lie over what the next one asks; one that has just come is still to be
 * seen. Android's own cannot be called back.
 */
export function hideNotice(): void {
	const notice = shownNotice();
	if (notice) setTimeout(() => notice.remove(), shownAt + SEEN_MS - performance.now());
}

/** Lets the one that is shown outlast a load of the page, as Android's own does. */
export function keepNotices(): void {
	const kept = tabStorage.get<string>(KEPT_KEY);
	if (kept) showNotice(kept);
	addEventListener('pagehide', () => {
		tabStorage.set(KEPT_KEY, shownNotice()?.textContent ?? '');
	});
}
