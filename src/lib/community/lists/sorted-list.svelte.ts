import { cachedReactions } from '#lib/comics/talk/reactions/reactions.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { PagedList, type PagedListOptions } from '#lib/core/lists/paged-list.svelte.ts';
import type { Cursor, Page, Review, Sort, Thread } from '#lib/core/records.ts';

export interface Order<T> {
	sort: Sort;
	/** Value of the sort field, which may have a different name in the record. */
	valueOf: (item: T) => string | number | undefined;
}

/** Most reactions first. */
export const BY_REACTIONS: Order<Review | Thread> = {
	sort: { field: 'reactions', direction: 'desc' },
	valueOf: (item) => cachedReactions(item).reactions.total
};

interface SortedListOptions<T, Name extends string> extends Omit<
	PagedListOptions<T>,
	'load' | 'sortValueOf'
> {
	/** Sort orders by name; the first one is the default. */
	orders: Record<Name, Order<T>>;
	load: (request: Cursor & { sort: Sort }) => Promise<ApiResult<Page<T>>>;
}

/** List with a selectable sort order. */
export class SortedList<T, Name extends string = string> extends PagedList<T> {
	readonly sortNames: readonly Name[];
	sortName: Name = $state()!;
	readonly #orders: Record<Name, Order<T>>;

	constructor({ orders, load, ...options }: SortedListOptions<T, Name>) {
		super({
			...options,
			load: (cursor) => load({ ...cursor, sort: orders[this.sortName].sort }),
			sortValueOf: (item) => orders[this.sortName].valueOf(item)
		});
		this.#orders = orders;
		this.sortNames = Object.keys(orders) as Name[];
		this.sortName = this.sortNames[0]!;
	}

	get ascending(): boolean {
		return this.#orders[this.sortName].sort.direction === 'asc';
	}

	sortBy(name: Name): void {
		this.sortName = name;
		void this.reload();
	}
}
