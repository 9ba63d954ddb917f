/** Loads rows one at a time, the latest to scroll into view first, because the user is looking at it. */
export class RowQueue<Row> {
	readonly #load: (row: Row) => Promise<unknown>;
	readonly #pending: Row[] = [];
	#running = false;

	constructor(load: (row: Row) => Promise<unknown>) {
		this.#load = load;
	}

	add(row: Row): void {
		this.#pending.unshift(row);
		if (!this.#running) void this.#run();
	}

	async #run(): Promise<void> {
		this.#running = true;
		// Rows added in the same tick must all be in the queue before the first request.
		await Promise.resolve();
		while (this.#pending.length > 0) await this.#load(this.#pending.shift()!).catch(() => {});
		this.#running = false;
	}
}
