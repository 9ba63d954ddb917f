import { get } from 'svelte/store';
import { sleep } from '#lib/core/helpers.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { offlineNavigation } from '#lib/core/stores.ts';

const PAUSES_MS = [1000, 4000, 15_000];

/** What goes wrong in the same way however often it is tried. */
export class FinalError extends Error {}

/** Repeats what fails, a few times; without a network it waits for its return. */
export async function tryAgain<T>(work: () => Promise<T>, signal: AbortSignal): Promise<T> {
	for (let failures = 0; ;) {
		await unlessAborted(untilOnline(), signal);
		try {
			return await work();
		} catch (error) {
			const pause = PAUSES_MS[failures];
			if (error instanceof FinalError || pause === undefined) throw error;
			await unlessAborted(sleep(pause), signal);
			// The phone tells a little later that the network is gone.
			if (!get(offlineNavigation)) failures++;
		}
	}
}

/** Waits no longer once `signal` gives it up, though the work itself may go on. */
export async function unlessAborted<T>(work: Promise<T>, signal: AbortSignal): Promise<T> {
	signal.throwIfAborted();
	let stop = () => {};
	const aborted = new Promise<never>((_, reject) => {
		stop = () => reject(signal.reason);
		signal.addEventListener('abort', stop);
	});
	return Promise.race([work, aborted]).finally(() => signal.removeEventListener('abort', stop));
}
