import { Toast } from '@capacitor/toast';
import { isNative } from './device.ts';

const SHOWN_MS = 3500;

const KEPT_KEY = 'notice';
const shownNotice = () => document.querySelector('.native-toast');

/** The phone's own short message at the bottom of the screen, drawn by the app in a browser. */
export function showNotice(text: string): void {
	if (isNative()) {
		void Toast.show({ text, duration: 'long', position: 'bottom' });
		return;
	}
	hideNotice();
	const element = document.createElement('div');
	element.className = 'native-toast';
	element.role = 'status';
	element.textContent = text;
	document.body.append(element);
	setTimeout(() => element.remove(), SHOWN_MS);
}

/** The message of one tap would lie over what the next one asks. The phone's own cannot be called back. */
export const hideNotice = () => shownNotice()?.remove();

/** Lets the one that is shown outlast a load of the page, as the phone's own does. */
export function keepNotices(): void {
	const kept = sessionStorage.getItem(KEPT_KEY);
	if (kept) showNotice(kept);
	addEventListener('pagehide', () => {
		sessionStorage.setItem(KEPT_KEY, shownNotice()?.textContent ?? '');
	});
}
