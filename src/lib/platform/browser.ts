import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import type { PluginListenerHandle } from '@capacitor/core';
import { getPlatform, isNative } from './device.ts';

const LOOK_MS = 300;

export const isWebAddress = (url: string) => /^https?:\/\//i.test(url);

/** Opens a web address over the app. Addresses of other kinds are refused. */
export async function openInAppBrowser(url: string): Promise<void> {
	if (!isWebAddress(url)) return;
	if (isNative()) await Browser.open({ url });
	// Without an opener, or that page could put another one in the place of the app.
	else open(url, '_blank', 'noopener');
}

/** A window outside the app, for something that the user comes back from, such as paying. */
export interface OuterWindow {
	/**
	 * Resolves once the user is back in the app; to false when they had closed the window before.
	 * Rejects when the address cannot be opened.
	 */
	visit(url: string): Promise<boolean>;
	/** For one that isn't needed after all. What it shows later on only the user can close. */
	close(): void;
}

/**
 * Opens it for an address that may still be on its way; `text` stands there meanwhile. To be called
 * within the tap, or a browser takes the window for an advertisement and blocks it.
 */
export const openWindow = (text: string): OuterWindow =>
	isNative() ? inAppWindow : browserWindow(text);

function checked(url: string): string {
	if (!isWebAddress(url)) throw new Error(`Not a web address: ${url}`);
	return url;
}

const inAppWindow: OuterWindow = {
	async visit(url) {
		let listening: Promise<PluginListenerHandle> | undefined;
		try {
			await new Promise<void>((resolve, reject) => {
				// Back by its icon, Android's app ends what lay over it and hears nothing of that.
				listening =
					getPlatform() === 'android'
						? App.addListener('resume', resolve)
						: Browser.addListener('browserFinished', resolve);
				Browser.open({ url: checked(url) }).catch(reject);
			});
		} finally {
			void listening?.then((listener) => listener.remove());
		}
		return true;
	},
	// It opens with its address only.
	close: () => {}
};

/** Where no window may open, the app makes way for the address, which leads back to it. */
const ownWindow: OuterWindow = {
	async visit(url) {
		location.assign(checked(url));
		return new Promise((resolve) => {
			// A browser that has kept the app in its memory goes on with it; others begin it anew.
			addEventListener('pageshow', ({ persisted }) => persisted && resolve(true));
			// A step back before the address has come ends its loading.
			addEventListener('popstate', () => resolve(false), { capture: true, once: true });
		});
	},
	close: () => {}
};

function browserWindow(text: string): OuterWindow {
	const opened = open('', '_blank', 'popup,width=480,height=760');
	if (!opened) return ownWindow;
	// As above.
	opened.opener = null;
	const { documentElement, body } = opened.document;
	documentElement.style.colorScheme = 'dark';
	body.style.cssText = 'display: grid; height: 90vh; place-items: center; font-family: system-ui';
	body.textContent = text;
	/** The page has led back to the app, which now stands in both windows. */
	const isBack = () => {
		try {
			return opened.location.host === location.host;
		} catch {
			return false;
		}
	};
	return {
		async visit(url) {
			if (opened.closed) return false;
			opened.location.assign(checked(url));
			await new Promise<void>((resolve) => {
				const timer = setInterval(() => {
					if (isBack()) opened.close();
					// A page that cuts its ties to the app seems closed while the user is still there.
					if (!opened.closed || !document.hasFocus()) return;
					clearInterval(timer);
					resolve();
				}, LOOK_MS);
			});
			return true;
		},
		close: () => opened.close()
	};
}
