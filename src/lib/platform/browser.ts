import { Browser } from '@capacitor/browser';

/** Opens a web address over the app. Addresses of other kinds are refused. */
export async function openInAppBrowser(url: string): Promise<void> {
	if (/^https?:\/\//i.test(url)) await Browser.open({ url });
}
