import { within } from '#lib/core/helpers.ts';

/** Waits for `work` for at most `limit` ms. Errors are logged and ignored. */
export async function inTime(work: Promise<unknown>, limit: number): Promise<void> {
	await within(limit, work).catch((error) => console.warn('A part of the start failed.', error));
}

/**
 * Creates a startup step that is repeated until it has succeeded once. Callers wait for `limit` ms at
 * most. If the value of `whose` changes, such as the signed-in user, the step runs again.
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
