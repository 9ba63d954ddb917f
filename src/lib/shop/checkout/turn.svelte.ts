import { untilUserLeaves } from '#lib/core/belongings.ts';

/** Lets one thing run at a time. What one user has begun doesn't hold up the next one. */
export class Turn {
	#runner = $state.raw<AbortSignal>();

	get taken(): boolean {
		return this.#runner?.aborted === false;
	}

	/** Does nothing while it is taken. */
	async take<T>(run: () => Promise<T>): Promise<T | undefined> {
		if (this.taken) return undefined;
		const runner = (this.#runner = untilUserLeaves());
		try {
			return await run();
		} finally {
			if (this.#runner === runner) this.#runner = undefined;
		}
	}
}
