import { sleep } from '#lib/core/helpers.ts';

const TRIES = 5;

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
