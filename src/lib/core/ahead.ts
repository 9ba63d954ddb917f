/** Who needs it comes within this time, or it may have become old. */
const FRESH_MS = 5000;

/** One answer that was asked for before anybody needs it: it is given to one, and soon. */
export class Ahead<T> {
	#key = '';
	#answer: Promise<T> | undefined;
	#timer: ReturnType<typeof setTimeout> | undefined;

	ask(key: string, load: (signal: AbortSignal) => Promise<T>): void {
		this.#forget();
		const ending = new AbortController();
		this.#key = key;
		this.#answer = load(ending.signal);
		// Whoever takes it hears of it.
		this.#answer.catch(() => {});
		this.#timer = setTimeout(() => {
			this.#forget();
			ending.abort();
		}, FRESH_MS);
	}

	/** Nothing when it wasn't asked for, or is no longer fresh. */
	take(key: string): Promise<T> | undefined {
		if (key !== this.#key) return undefined;
		const answer = this.#answer;
		this.#forget();
		return answer;
	}

	#forget(): void {
		clearTimeout(this.#timer);
		this.#answer = undefined;
	}
}
