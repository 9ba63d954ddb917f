import { Browser } from '@capacitor/browser';
import { isNative } from './device.ts';

/** Opens a web address over the app. Addresses of other kinds are refused. */
export async function openInAppBrowser(url: string): Promise<void> {
	if (!/^https?:\/\//i.test(url)) return;
	if (isNative()) await Browser.open({ url });
	// Without an opener, or that page could put another one in the place of the app.
	else open(url, '_blank', 'noopener');
}
