/** Mutex that ignores calls while it is locked. */
export class Mutex {
	#locked = $state(false);

	get locked(): boolean {
		return this.#locked;
	}

	/** Returns undefined without running `run` if the mutex is locked. */
	async runUnlessLocked<T>(run: () => Promise<T>): Promise<T | undefined> {
		if (this.#locked) return undefined;
		this.#locked = true;
		try {
			return await run();
		} finally {
			this.#locked = false;
		}
	}
}
