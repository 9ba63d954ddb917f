import { get } from 'svelte/store';
import { debounce } from '#lib/core/helpers.ts';
import { followLink } from '#lib/core/history/account-pages.ts';
import { openAsOnlyPopup, openSerie } from '#lib/core/history/open-serie.ts';
import { pendingNavigation } from '#lib/core/stores.ts';
import { onAppLink } from '#lib/platform/app.ts';
import { openInAppBrowser } from '#lib/platform/browser.ts';
import { onPushTapped } from '#lib/platform/push.ts';
import { onePath, pathOfLink, targetOf } from './pending.ts';

/**
 * Delay in ms, because the app may still be returning to the foreground when a deep link or push
 * notification arrives.
 */
const SETTLE_MS = 1000;

const openSoon = debounce((path: string) => pendingNavigation.set(path), SETTLE_MS);

/**
 * Listens to deep links and tapped push notifications. Their path is kept in `pendingNavigation` until the
 * app can display the page. A later link replaces it.
 */
export function listenToLinks(): void {
	onAppLink((url) => {
		const path = pathOfLink(url);
		if (path) openSoon(path);
	});
	onPushTapped(({ type, url }) => {
		if (!url) return;
		if (type === 'internal') openSoon(onePath(url));
		else if (type === 'external') void openInAppBrowser(url);
	});
	// A link that waits for the network must not interrupt what the user does in the meantime. Swipes send no
	// click, and the keyboard only sends clicks.
	for (const event of ['pointerdown', 'click'])
		addEventListener(event, () => pendingNavigation.set(''), true);
}

/** Opens the page of a deep link or push notification that is stored in `pendingNavigation`. */
export async function consumePendingNavigation(): Promise<void> {
	const value = get(pendingNavigation);
	if (!value) return;
	pendingNavigation.set('');
	const target = targetOf(value);
	if (!target) return;
	if (target === 'seasonal-pass') await openAsOnlyPopup({ showPopupSeasonalPass: true });
	else if ('serie' in target) await openSerie(target.serie);
	else await followLink(target.path).catch(() => {});
}
