/** A prefetched response is discarded after this time. */
const FRESH_MS = 5000;

/** Holds one prefetched response, which the next caller of `take` with the same key receives. */
export class Prefetch<T> {
	#waiting: { key: string; answer: Promise<T>; drop: () => void } | undefined;
	#timer: ReturnType<typeof setTimeout> | undefined;

	/**
	 * Starts loading, unless `key` is already loading. Resolves when the response has arrived or failed.
	 */
	async ask(key: string, load: (signal: AbortSignal) => Promise<T>): Promise<void> {
		if (this.#waiting?.key !== key) this.#begin(key, load);
		try {
			await this.#waiting?.answer;
		} catch {
			// The caller of `take` handles the error.
		}
	}

	#begin(key: string, load: (signal: AbortSignal) => Promise<T>): void {
		this.#waiting?.drop();
		const ending = new AbortController();
		const answer = load(ending.signal);
		const drop = () => {
			clearTimeout(this.#timer);
			this.#waiting = undefined;
			ending.abort();
		};
		this.#waiting = { key, answer, drop };
		this.#timer = setTimeout(drop, FRESH_MS);
	}

	/** Returns undefined if `key` wasn't prefetched or the response has expired. */
	take(key: string): Promise<T> | undefined {
		if (this.#waiting?.key !== key) return undefined;
		const { answer } = this.#waiting;
		clearTimeout(this.#timer);
		this.#waiting = undefined;
		return answer;
	}
}
