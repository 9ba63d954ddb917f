import { Toast } from '@capacitor/toast';
import { isNative } from './device.ts';

const SHOWN_MS = 3500;

/** The phone's own short message at the bottom of the screen, drawn by the app in a browser. */
export function showNotice(text: string): void {
	if (isNative()) {
		void Toast.show({ text, duration: 'long', position: 'bottom' });
		return;
	}
	document.querySelector('.native-toast')?.remove();
	const element = document.createElement('div');
	element.className = 'native-toast';
	element.role = 'status';
	element.textContent = text;
	document.body.append(element);
	setTimeout(() => element.remove(), SHOWN_MS);
}
