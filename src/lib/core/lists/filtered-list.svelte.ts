import type { GrowingList } from './paged-list.svelte.ts';

/** View of another list that only contains matching items. Its filter is reactive. */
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
	/** False while further pages, which may contain matching items, aren't loaded. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	more = () => this.#all.more();
}
