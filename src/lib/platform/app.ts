import { App } from '@capacitor/app';
import { isNative } from './device.ts';
import { onWebEvent } from './events.ts';

/** An address of the app opened from outside: a link in a mail, a shared series. */
export function onAppLink(callback: (url: string) => void): void {
	if (isNative()) void App.addListener('appUrlOpen', ({ url }) => callback(url));
	else onWebEvent<{ url: string }>('link', ({ url }) => callback(url));
}

/** The phone's own back button. */
export function onHardwareBack(callback: () => void): void {
	if (isNative()) void App.addListener('backButton', () => callback());
	else onWebEvent('back', () => callback());
}

export async function exitApp(): Promise<void> {
	if (isNative()) await App.exitApp();
	else dispatchEvent(new CustomEvent('phone:exited'));
}

/** Begins the app anew, at this path and in place of the page that is shown. Nothing goes on after it. */
export function restartApp(path: string): Promise<never> {
	location.replace(path);
	return new Promise(() => {});
}

/** The identifier under which a store lists the app. */
export async function getAppId(): Promise<string> {
	return isNative() ? (await App.getInfo()).id : location.host;
}
