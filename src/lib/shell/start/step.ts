import { within } from '#lib/core/helpers.ts';

/** Waits for something no longer than `limit` ms, and takes a failure as an answer too. */
export async function inTime(work: Promise<unknown>, limit: number): Promise<void> {
	await within(limit, work).catch((error) => console.warn('A part of the start failed.', error));
}

/**
 * A step of the start that is done once. While it answers false, fails or hangs, it is open: the
 * next call tries again, and nobody waits for it longer than `limit` ms. What it is done for may
 * change, and is given by `whose`: then it is open again.
 */
export function createStep(
	limit: number,
	work: () => Promise<boolean>,
	whose: () => unknown = () => true
): () => Promise<void> {
	let doneFor: unknown;
	let running: Promise<unknown> | undefined;
	return async () => {
		const current = whose();
		if (doneFor === current) return;
		running ??= work()
			.then((finished) => (doneFor = finished ? current : undefined))
			.finally(() => (running = undefined));
		await inTime(running, limit);
	};
}
