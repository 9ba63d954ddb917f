import { get } from 'svelte/store';
import { sleep } from '#lib/core/helpers.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { offlineNavigation } from '#lib/core/stores.ts';

const PAUSES_MS = [1000, 4000, 15_000];

/** Error for which a retry is pointless. */
export class FinalError extends Error {}

/** Retries `work` a few times. Waits for the network while offline. */
export async function tryAgain<T>(work: () => Promise<T>, signal: AbortSignal): Promise<T> {
	for (let failures = 0; ;) {
		await unlessAborted(untilOnline(), signal);
		try {
			return await work();
		} catch (error) {
			const pause = PAUSES_MS[failures];
			if (error instanceof FinalError || pause === undefined) throw error;
			await unlessAborted(sleep(pause), signal);
			// Failures while offline don't count. Phones report a lost connection with a delay, so this is
			// checked after the pause.
			if (!get(offlineNavigation)) failures++;
		}
	}
}

/** Rejects when `signal` is aborted. The work itself isn't stopped. */
export async function unlessAborted<T>(work: Promise<T>, signal: AbortSignal): Promise<T> {
	signal.throwIfAborted();
	let stop = () => {};
	const aborted = new Promise<never>((_, reject) => {
		stop = () => reject(signal.reason);
		signal.addEventListener('abort', stop);
	});
	return Promise.race([work, aborted]).finally(() => signal.removeEventListener('abort', stop));
}
