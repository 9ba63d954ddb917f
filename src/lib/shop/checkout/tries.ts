import { get } from 'svelte/store';

import { sleep } from '#lib/core/helpers.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { offlineNavigation } from '#lib/core/stores.ts';

const TRIES = 5;
const LATE_PAUSES_MS = [8, 16, 32, 64, 128, 256].map((seconds) => seconds * 1000);

/**
 * Asks until there is an outcome, five times at most: what was paid shows only after a while. The
 * first pause takes `pause` ms, each further one twice as long.
 */
export async function tryRepeatedly<T>(
	pause: number,
	ask: () => Promise<T | undefined>
): Promise<T | undefined> {
	for (let attempt = 1; ; attempt++) {
		const outcome = await ask();
		if (outcome !== undefined || attempt === TRIES) return outcome;
		await sleep(pause * 2 ** (attempt - 1));
	}
}

/**
 * Goes on asking when nobody waits any more, at longer and longer intervals. A network that is away is
 * waited for, however long that takes.
 */
export async function tryLater<T>(ask: () => Promise<T | undefined>): Promise<T | undefined> {
	for (const pause of LATE_PAUSES_MS) {
		await (get(offlineNavigation) ? untilOnline() : Promise.race([sleep(pause), backInApp()]));
		const outcome = await ask();
		if (outcome !== undefined) return outcome;
	}
	return undefined;
}

/** After a reload the payment page may still be open, and the user come back from it only later. */
const backInApp = () =>
	new Promise((resolve) => addEventListener('focus', resolve, { once: true }));
