/**
 * Asks for rows one at a time. The one seen last comes first, since it is what the reader looks at
 * now. A row that fails is forgotten until it is seen again, and the others go on.
 */
export class RowQueue {
	readonly #load: (row: number) => Promise<boolean>;
	readonly #loaded = new Set<number>();
	readonly #waiting: number[] = [];
	#calling: number | undefined;
	#running = false;

	/** `load` tells whether the row has arrived. */
	constructor(load: (row: number) => Promise<boolean>, loaded: Iterable<number> = []) {
		this.#load = load;
		for (const row of loaded) this.#loaded.add(row);
	}

	add(row: number): void {
		if (this.#loaded.has(row) || this.#calling === row || this.#waiting.includes(row)) return;
		this.#waiting.unshift(row);
		if (!this.#running) void this.#run();
	}

	async #run(): Promise<void> {
		this.#running = true;
		// Rows that come into view in one step are all here before the first call.
		await Promise.resolve();
		while ((this.#calling = this.#waiting.shift()) !== undefined) {
			const arrived = await this.#load(this.#calling).catch(() => false);
			if (arrived) this.#loaded.add(this.#calling);
		}
		this.#running = false;
	}
}
