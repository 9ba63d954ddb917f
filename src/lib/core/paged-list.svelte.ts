import type { ApiResult } from './api/request.ts';
import { distinctBy } from './helpers.ts';
import type { Cursor, Page } from './records.ts';

export interface PagedListOptions<T> {
	/** Asks for the entries after the cursor; its last answer wins over earlier ones. */
	load: (cursor: Cursor) => Promise<ApiResult<Page<T> | undefined>>;
	limit?: number;
	idOf?: (item: T) => string;
	/** The value of the field that the list is sorted by. */
	sortValueOf?: (item: T) => string | number | undefined;
}

/** A list that grows page by page as its reader reaches the end. */
export class PagedList<T> {
	items = $state.raw<T[]>([]);
	totalItems = $state(0);
	loading = $state(false);
	/** The last page failed; what was loaded before stays. */
	error = $state(false);
	/** The first page has arrived. */
	ready = $state(false);

	readonly #options: Required<PagedListOptions<T>>;
	/** The last entry as fetched: the cursor must not follow what screens remove or filter. */
	#last: T | undefined;
	#fetched = 0;
	#request = 0;

	constructor(options: PagedListOptions<T>) {
		this.#options = {
			limit: 20,
			idOf: (item) => (item as { _id: string })._id,
			sortValueOf: () => undefined,
			...options
		};
	}

	get empty(): boolean {
		return this.ready && this.items.length === 0;
	}

	get complete(): boolean {
		return this.ready && this.#fetched >= this.totalItems;
	}

	/** Starts again from the first page; the entries shown stay until it arrives. */
	reload(): Promise<void> {
		this.#last = undefined;
		this.#fetched = 0;
		return this.#fetch(true);
	}

	/** Loads the next page, unless one is on its way or the list is complete. */
	async more(): Promise<void> {
		if (!this.loading && !this.complete) await this.#fetch(this.#last === undefined);
	}

	/** Forgets everything, and any answer still on its way. */
	clear(): void {
		this.#request++;
		this.#last = undefined;
		this.#fetched = 0;
		this.items = [];
		this.totalItems = 0;
		this.loading = this.error = this.ready = false;
	}

	remove(id: string): void {
		const items = this.items.filter((item) => this.#options.idOf(item) !== id);
		this.totalItems -= this.items.length - items.length;
		this.#fetched -= this.items.length - items.length;
		this.items = items;
	}

	replace(changed: T): void {
		const { idOf } = this.#options;
		this.items = this.items.map((item) => (idOf(item) === idOf(changed) ? changed : item));
	}

	prepend(item: T): void {
		this.remove(this.#options.idOf(item));
		this.items = [item, ...this.items];
		this.totalItems++;
		this.#fetched++;
	}

	async #fetch(first: boolean): Promise<void> {
		const request = ++this.#request;
		const { load, limit, idOf, sortValueOf } = this.#options;
		this.loading = true;
		this.error = false;
		const last = this.#last;
		const { data, error } = await load({
			limit,
			lastItemId: last && idOf(last),
			lastItemSortField: last && sortValueOf(last)
		});
		if (request !== this.#request) return;

		this.loading = false;
		this.error = error;
		if (error) return;
		const { page = [], totalItems = 0 } = data ?? {};
		this.#last = page.at(-1) ?? last;
		this.#fetched += page.length;
		// An empty page ends the list whatever the service counts.
		this.totalItems = page.length === 0 ? this.#fetched : totalItems;
		// Entries that moved between two pages are sent twice.
		this.items = distinctBy(first ? page : [...this.items, ...page], idOf);
		this.ready = true;
	}
}
