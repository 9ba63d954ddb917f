import { get } from 'svelte/store';

import { sleep } from '#lib/core/helpers.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { offlineNavigation } from '#lib/core/stores.ts';

const TRIES = 5;
const LATE_PAUSES_MS = [8, 16, 32, 64, 128, 256].map((seconds) => seconds * 1000);

/**
 * Calls `ask` up to five times until it returns a result, because payments are processed with a delay.
 * `pause` is the first interval in ms; each following one is twice as long.
 */
export async function retryRepeatedly<T>(
	pause: number,
	ask: () => Promise<T | undefined>
): Promise<T | undefined> {
	for (let attempt = 1; ; attempt++) {
		const outcome = await ask();
		if (outcome !== undefined || attempt === TRIES) return outcome;
		await sleep(pause * 2 ** (attempt - 1));
	}
}

/** Calls `ask` at increasing intervals until it returns a result. Pauses while the device is offline. */
export async function retryLater<T>(ask: () => Promise<T | undefined>): Promise<T | undefined> {
	for (const pause of LATE_PAUSES_MS) {
		await (get(offlineNavigation) ? untilOnline() : Promise.race([sleep(pause), backInApp()]));
		const outcome = await ask();
		if (outcome !== undefined) return outcome;
	}
	return undefined;
}

/**
 * Resolves when the user returns to this window, for example from a payment page that was still open
 * after a reload.
 */
const backInApp = () =>
	new Promise((resolve) => addEventListener('focus', resolve, { once: true }));
