import type { GrowingList } from './paged-list.svelte.ts';

const SCREENFUL = 12;

/** Entries that are known all at once, drawn as their reader comes to them. */
export class LocalList<T> implements GrowingList<T> {
	readonly loading = false;
	readonly error = false;
	readonly #entries: () => readonly T[] | undefined;
	#shown = $state(0);

	/**
	 * `entries` has nothing to give while they are on their way. `first` is how many are drawn at once:
	 * the others follow a moment later.
	 */
	constructor(entries: () => readonly T[] | undefined, first = SCREENFUL) {
		this.#entries = entries;
		this.#shown = first;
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
