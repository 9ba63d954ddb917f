import { App } from '@capacitor/app';
import { isNative } from './device.ts';
import { onWebEvent } from './events.ts';

export function onAppLink(callback: (url: string) => void): void {
	if (isNative()) void App.addListener('appUrlOpen', ({ url }) => callback(url));
	else onWebEvent<{ url: string }>('link', ({ url }) => callback(url));
}

export function onHardwareBack(callback: () => void): void {
	if (isNative()) void App.addListener('backButton', () => callback());
	else onWebEvent('back', () => callback());
}

export async function exitApp(): Promise<void> {
	if (isNative()) await App.exitApp();
	else dispatchEvent(new CustomEvent('phone:exited'));
}

/**
 * Reloads the app at `path`, replacing the history entry. Never resolves, so that the caller's code stops
 * here.
 */
export function restartApp(path: string): Promise<never> {
	location.replace(path);
	return new Promise(() => {});
}

/** ID of the app in the phone's app store. */
export async function getAppId(): Promise<string> {
	return isNative() ? (await App.getInfo()).id : location.host;
}
