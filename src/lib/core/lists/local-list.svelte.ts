import type { GrowingList } from './paged-list.svelte.ts';

const SCREENFUL = 12;

/** List whose entries are all in memory. It renders more of them as the user scrolls. */
export class LocalList<T> implements GrowingList<T> {
	readonly loading = false;
	readonly error = false;
	readonly #entries: () => readonly T[] | undefined;
	#shown = $state(0);

	/**
	 * `entries` returns undefined while loading. `first` is the number of entries that are rendered
	 * initially.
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
