import { sleep } from '#lib/core/helpers.ts';
import { pendingNavigation } from '#lib/core/stores.ts';
import { onAppLink } from '#lib/platform/app.ts';
import { openInAppBrowser } from '#lib/platform/browser.ts';
import { onPushTapped } from '#lib/platform/push.ts';
import { pathOfLink } from '../navigation/pending.ts';
import { createStep } from './step.ts';

/**
 * Delay in ms, because the app may still be returning to the foreground when a deep link or push
 * notification arrives.
 */
const SETTLE_MS = 1000;

async function openWhenReady(path: string | undefined): Promise<void> {
	if (!path) return;
	await sleep(SETTLE_MS);
	pendingNavigation.set(path);
}

/** Listens to deep links and tapped push notifications. */
export const listenDeepLinks = createStep(1000, async () => {
	onAppLink((url) => void openWhenReady(pathOfLink(url)));
	onPushTapped(({ type, url }) => {
		if (!url) return;
		if (type === 'internal') void openWhenReady(url);
		else if (type === 'external') void openInAppBrowser(url);
	});
	return true;
});
