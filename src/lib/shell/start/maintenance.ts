import { PUBLIC_PANIC_MODE_URL } from '#lib/core/config.ts';
import { offlineNavigation, panicMode } from '#lib/core/stores.ts';
import { createStep } from './step.ts';

const LIMIT_MS = 4000;

/**
 * Checks whether the service is under maintenance. Errors are ignored, so that they can't lock users out.
 */
export const checkMaintenance = createStep(LIMIT_MS, async () => {
	if (await isSwitchedOn()) {
		panicMode.set(true);
		offlineNavigation.set(true);
	}
	return true;
});

async function isSwitchedOn(): Promise<boolean> {
	try {
		const signal = AbortSignal.timeout(LIMIT_MS);
		const answer = await fetch(PUBLIC_PANIC_MODE_URL, { cache: 'no-store', signal });
		return answer.ok && (await answer.json()).enable === true;
	} catch {
		return false;
	}
}
