/**
 * Loads rows one at a time. The one seen last comes first, since it is what the reader looks at now.
 */
export class RowQueue<Row> {
	readonly #load: (row: Row) => Promise<unknown>;
	readonly #waiting: Row[] = [];
	#running = false;

	constructor(load: (row: Row) => Promise<unknown>) {
		this.#load = load;
	}

	add(row: Row): void {
		this.#waiting.unshift(row);
		if (!this.#running) void this.#run();
	}

	async #run(): Promise<void> {
		this.#running = true;
		// Rows that come into view in one step are all here before the first call.
		await Promise.resolve();
		while (this.#waiting.length > 0) await this.#load(this.#waiting.shift()!).catch(() => {});
		this.#running = false;
	}
}
