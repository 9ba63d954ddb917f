/** Mutex that ignores calls while it is locked. */
export class Turn {
	#taken = $state(false);

	get taken(): boolean {
		return this.#taken;
	}

	/** Returns undefined without running `run` if the mutex is locked. */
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
