import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import type { PluginListenerHandle } from '@capacitor/core';
import { getPlatform, isNative } from './device.ts';

const POLL_MS = 300;

export const isWebAddress = (url: string) => /^https?:\/\//i.test(url);

/** Opens a web page over the app; ignores URLs of other kinds, such as `javascript:`. */
export async function openInAppBrowser(url: string): Promise<void> {
	if (!isWebAddress(url)) return;
	if (isNative()) await Browser.open({ url });
	// Without `noopener` the opened page could redirect the app's own tab.
	else open(url, '_blank', 'noopener');
}

/** Window outside the app for a task from which the user returns, such as a payment. */
export interface OuterWindow {
	/**
	 * Loads `url` and resolves when the user is back in the app. The result is false if the user had closed
	 * the window before the call. Rejects if the URL can't be opened.
	 */
	visit(url: string): Promise<boolean>;
	/** Closes a window that isn't needed after all, e.g. because the request for its URL failed. */
	close(): void;
}

/**
 * Opens a window before its URL is known, showing `text` until `visit()`. Call it directly in the click
 * handler, otherwise browsers block the window as an unwanted popup.
 */
export const openWindow = (text: string): OuterWindow =>
	isNative() ? inAppWindow : openBrowserWindow(text);

function requireWebUrl(url: string): string {
	if (!isWebAddress(url)) throw new Error(`Not a web address: ${url}`);
	return url;
}

const inAppWindow: OuterWindow = {
	async visit(url) {
		let subscription: Promise<PluginListenerHandle> | undefined;
		try {
			await new Promise<void>((resolve, reject) => {
				// Returning by the app's icon closes Android's in-app browser without `browserFinished`.
				subscription =
					getPlatform() === 'android'
						? App.addListener('resume', resolve)
						: Browser.addListener('browserFinished', resolve);
				Browser.open({ url: requireWebUrl(url) }).catch(reject);
			});
		} finally {
			void subscription?.then((listener) => listener.remove());
		}
		return true;
	},
	// Nothing to close: the in-app browser only opens in `visit()`.
	close: () => {}
};

/** Fallback if the browser blocks new windows: loads the page in the app's own tab. */
const sameTab: OuterWindow = {
	async visit(url) {
		location.assign(requireWebUrl(url));
		return new Promise((resolve) => {
			// `persisted`: restored from the back/forward cache, so the app is still running.
			addEventListener('pageshow', ({ persisted }) => persisted && resolve(true));
			// Going back before the page has loaded cancels the navigation.
			addEventListener('popstate', () => resolve(false), { capture: true, once: true });
		});
	},
	close: () => {}
};

function openBrowserWindow(text: string): OuterWindow {
	const opened = open('', '_blank', 'popup,width=480,height=760');
	if (!opened) return sameTab;
	// The opened page could otherwise redirect the app's own tab.
	opened.opener = null;
	const { documentElement, body } = opened.document;
	documentElement.style.colorScheme = 'dark';
	body.style.cssText = 'display: grid; height: 90vh; place-items: center; font-family: system-ui';
	body.textContent = text;
	/** Whether the opened page has redirected back to the app. Reading a foreign page's location throws. */
	const isBackInApp = () => {
		try {
			return opened.location.host === location.host;
		} catch {
			return false;
		}
	};
	return {
		async visit(url) {
			if (opened.closed) return false;
			opened.location.assign(requireWebUrl(url));
			await new Promise<void>((resolve) => {
				const timer = setInterval(() => {
					if (isBackInApp()) opened.close();
					// Pages with a Cross-Origin-Opener-Policy report `closed` although the user still sees them.
					if (!opened.closed || !document.hasFocus()) return;
					clearInterval(timer);
					resolve();
				}, POLL_MS);
			});
			return true;
		},
		close: () => opened.close()
	};
}
