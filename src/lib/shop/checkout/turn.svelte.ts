/** Lets one thing run at a time. */
export class Turn {
	#taken = $state(false);

	get taken(): boolean {
		return this.#taken;
	}

	/** Does nothing while it is taken. */
	async take<T>(run: () => Promise<T>): Promise<T | undefined> {
		if (this.#taken) return undefined;
		this.#taken = true;
		try {
			return await run();
		} finally {
			this.#taken = false;
		}
	}
}
