import type { GrowingList } from './paged-list.svelte.ts';

/** Those entries of another list that fit now: what makes them fit may change while they are shown. */
export class FilteredList<T> implements GrowingList<T> {
	readonly items: readonly T[];
	readonly #all: GrowingList<T>;

	constructor(all: GrowingList<T>, fits: (item: T) => boolean) {
		this.#all = all;
		this.items = $derived(all.items.filter(fits));
	}

	get totalItems(): number {
		return this.#all.totalItems;
	}
	get loading(): boolean {
		return this.#all.loading;
	}
	get error(): boolean {
		return this.#all.error;
	}
	get ready(): boolean {
		return this.#all.ready;
	}
	get complete(): boolean {
		return this.#all.complete;
	}
	get outdated(): boolean | undefined {
		return this.#all.outdated;
	}
	/** What doesn't stand on the pages so far may come with a later one. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	more = () => this.#all.more();
}
