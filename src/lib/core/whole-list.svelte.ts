import type { GrowingList } from './paged-list.svelte.ts';

const SCREENFUL = 12;

/** Entries that are known all at once, drawn as their reader comes to them. */
export class WholeList<T> implements GrowingList<T> {
	readonly loading = false;
	readonly error = false;
	readonly #entries: () => readonly T[] | undefined;
	#shown = $state(SCREENFUL);

	/** `entries` has nothing to give while they are on their way. */
	constructor(entries: () => readonly T[] | undefined) {
		this.#entries = entries;
	}

	get items(): readonly T[] {
		return this.#entries()?.slice(0, this.#shown) ?? [];
	}
	get totalItems(): number {
		return this.#entries()?.length ?? 0;
	}
	get ready(): boolean {
		return this.#entries() !== undefined;
	}
	get empty(): boolean {
		return this.ready && this.totalItems === 0;
	}
	get complete(): boolean {
		return this.ready && this.totalItems <= this.#shown;
	}

	async more(): Promise<void> {
		if (this.ready) this.#shown += SCREENFUL;
	}
}
