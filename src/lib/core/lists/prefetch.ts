/** Who needs it comes within this time, or it may have become old. */
const FRESH_MS = 5000;

/** One answer that was asked for before anybody needs it: it is given to one, and soon. */
export class Prefetch<T> {
	#waiting: { key: string; answer: Promise<T>; drop: () => void } | undefined;
	#timer: ReturnType<typeof setTimeout> | undefined;

	/** Resolves once the answer is there, or has failed. What waits already is not asked for again. */
	async ask(key: string, load: (signal: AbortSignal) => Promise<T>): Promise<void> {
		if (this.#waiting?.key !== key) this.#begin(key, load);
		try {
			await this.#waiting?.answer;
		} catch {
			// Whoever takes it hears of it.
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

	/** Nothing when it wasn't asked for, or is no longer fresh. */
	take(key: string): Promise<T> | undefined {
		if (this.#waiting?.key !== key) return undefined;
		const { answer } = this.#waiting;
		clearTimeout(this.#timer);
		this.#waiting = undefined;
		return answer;
	}
}
