import { sleep } from '#lib/core/helpers.ts';
import { pendingNavigation } from '#lib/core/stores.ts';
import { onAppLink } from '#lib/platform/app.ts';
import { pathOfLink } from '../navigation/pending.ts';
import { createStep } from './step.ts';

/** The app may only just be coming back to the front when a link or a push tap arrives. */
const SETTLE_MS = 1000;

export async function openSoon(path: string | undefined): Promise<void> {
	if (!path) return;
	await sleep(SETTLE_MS);
	pendingNavigation.set(path);
}

export const listenDeepLinks = createStep(1000, async () => {
	onAppLink((url) => void openSoon(pathOfLink(url)));
	return true;
});
