import type { ApiResult } from '../api/request.ts';
import { distinctBy } from '../helpers.ts';
import type { Cursor, Page } from '../records.ts';
import { refreshWhileShown } from './refresh-while-shown.svelte.ts';

export interface PagedListOptions<T> {
	/** Requests the page after the cursor. If requests overlap, only the latest response is used. */
	load: (cursor: Cursor) => Promise<ApiResult<Page<T>>>;
	limit?: number;
	idOf?: (item: T) => string;
	/** Value of the sort field, which the service needs as part of the cursor. */
	sortValueOf?: (item: T) => string | number | undefined;
	/** Returns false for entries to leave out of `items`. */
	shows?: (item: T) => boolean;
}

/** List for infinite scrolling, loaded or rendered page by page. */
export interface GrowingList<T> {
	readonly items: readonly T[];
	readonly totalItems: number;
	readonly loading: boolean;
	/** True if the last request failed. Items loaded before remain. */
	readonly error: boolean;
	/** True once the first page has been loaded. */
	readonly ready: boolean;
	readonly empty: boolean;
	readonly complete: boolean;
	/** True while `items` belong to the previous filter or sort order. */
	readonly outdated?: boolean;
	more(): Promise<void>;
}

/** Page size for reaching a distant entry with few requests. */
const FAR = 100;

/** List loaded from the service with cursor-based pagination. */
export class PagedList<T> implements GrowingList<T> {
	totalItems = $state(0);
	loading = $state(false);
	error = $state(false);
	ready = $state(false);
	outdated = $state(false);

	#items = $state.raw<T[]>([]);
	readonly #options: Required<PagedListOptions<T>>;
	/** Last entry of the last response, for the cursor. `items` may lack it after filtering or removals. */
	#last: T | undefined;
	#pinned: T | undefined;
	#fetched = $state(0);
	#request = 0;
	#answer: Promise<void> | undefined;
	#isStale = $state(false);
	readonly #refreshWhileShown = refreshWhileShown(
		// After an error, the list isn't refreshed until the user retries.
		() => this.#isStale && !this.loading && !this.error,
		// A list that isn't loaded yet, such as collapsed replies, waits for `more()`.
		() => (this.ready || this.loading) && this.refresh()
	);

	constructor(options: PagedListOptions<T>) {
		this.#options = {
			limit: 20,
			idOf: (item) => (item as { _id: string })._id,
			sortValueOf: () => undefined,
			shows: () => true,
			...options
		};
	}

	get items(): T[] {
		this.#refreshWhileShown();
		return this.#items;
	}
	set items(items) {
		this.#items = items;
	}

	/** True if there are no items and no further pages. Entries hidden by `shows` may fill a whole page. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	get complete(): boolean {
		return this.ready && this.#fetched >= this.totalItems;
	}

	/** Loads the first page again, for example after a filter change. Current items remain until then. */
	reload(): Promise<void> {
		this.outdated = this.ready;
		this.#pinned = undefined;
		return this.#fetch(true);
	}

	/** Reloads all loaded pages and only then replaces them, so that the scroll position is kept. */
	refresh(): Promise<void> {
		return this.#fetch(true, Math.max(this.#options.limit, this.#fetched));
	}

	/**
	 * Reloads the list as soon as a screen displays it. For changes whose effect on the list only the
	 * service knows.
	 */
	markStale(): void {
		this.#isStale = this.ready || this.loading;
	}

	/**
	 * Loads the next page, or reloads a stale list. Does nothing while loading or at the end. A larger page
	 * is requested if none of the entries so far are shown.
	 */
	async more(limit = this.ready && this.#items.length === 0 ? FAR : undefined): Promise<void> {
		if (this.loading) return;
		const first = this.outdated || !this.ready;
		if (!first && this.#isStale) await this.refresh();
		else if (first || !this.complete) await this.#fetch(first, limit);
	}

	/**
	 * Loads pages until they contain the entry. Returns false if it doesn't exist, a request fails or more
	 * than `most` entries are still missing.
	 */
	async loadUntil(id: string, most = Infinity): Promise<boolean> {
		const isHere = () => this.items.some((item) => this.#options.idOf(item) === id);
		while (!isHere() && !this.complete) {
			if (this.ready && this.totalItems - this.#fetched > most) return false;
			await (this.loading ? this.#answer : this.more(FAR));
			if (this.error) return false;
		}
		return isHere();
	}

	/** Empties the list and ignores responses of pending requests. */
	clear(): void {
		this.#request++;
		this.#last = this.#pinned = undefined;
		this.#fetched = 0;
		this.items = [];
		this.totalItems = 0;
		this.loading = this.error = this.ready = this.outdated = this.#isStale = false;
	}

	/**
	 * Moves an entry to the top until the list is reloaded, for example the reply that a notification links
	 * to.
	 */
	pin(item: T): void {
		this.#pinned = item;
		this.items = this.#arrange(this.items);
	}

	remove(id: string): void {
		const { idOf } = this.#options;
		// The response to a pending request may still contain the removed entry.
		if (this.loading) this.markStale();
		const items = this.items.filter((item) => idOf(item) !== id);
		if (this.#pinned && idOf(this.#pinned) === id) this.#pinned = undefined;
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
		// The first page will contain the new item.
		if (!this.ready) return;
		this.#pinned = undefined;
		this.items = [item, ...this.items];
		this.totalItems++;
		this.#fetched++;
	}

	/**
	 * Adds 1 to the total after an entry was created at the end of the list. The entry itself is loaded
	 * with its page, after entries that others have added.
	 */
	lengthen(): void {
		// The response to a pending request may lack the new entry.
		if (this.loading) this.markStale();
		// `totalItems` may be lower than the number of loaded entries if some were deleted on the service.
		this.totalItems = Math.max(this.totalItems, this.#fetched) + 1;
	}

	#fetch(first: boolean, limit?: number): Promise<void> {
		return (this.#answer = this.#ask(first, limit));
	}

	async #ask(first: boolean, limit = this.#options.limit): Promise<void> {
		const request = ++this.#request;
		const { load, idOf, sortValueOf } = this.#options;
		this.loading = true;
		this.error = false;
		if (first) this.#isStale = false;
		const last = first ? undefined : this.#last;
		const loadAfter = (entry: T | undefined, limit: number) =>
			load({
				limit,
				lastItemId: entry && idOf(entry),
				lastItemSortField: entry && sortValueOf(entry)
			});
		let answer = await loadAfter(last, limit);
		// The service limits the length of a page. `refresh` loads all entries before they are replaced,
		// because a shorter list would lose the scroll position.
		const isLongRefresh = first && this.ready && limit > this.#options.limit;
		while (isLongRefresh && !answer.error && request === this.#request) {
			const { page, totalItems } = answer.data;
			const end = page.findLast((item) => isSound(item, idOf));
			if (!end || page.length >= Math.min(limit, totalItems)) break;
			const next = await loadAfter(end, limit - page.length);
			if (next.error) answer = next;
			else if (isEnd(next.data.page, end, idOf))
				answer = { ...next, data: { page, totalItems: page.length } };
			else answer = { ...next, data: { ...next.data, page: [...page, ...next.data.page] } };
		}
		if (request !== this.#request) return;

		const { data, error } = answer;
		this.loading = false;
		this.error = error;
		if (error) {
			if (first) this.markStale();
			return;
		}
		const { page, totalItems } = data;
		const ended = isEnd(page, last, idOf);
		const sound = ended ? [] : page.filter((item) => isSound(item, idOf));
		this.#last = sound.at(-1) ?? last;
		this.#fetched = sound.length + (first ? 0 : this.#fetched);
		this.totalItems = ended ? this.#fetched : totalItems;
		this.items = this.#arrange(first ? sound : [...this.items, ...sound]);
		this.ready = true;
		this.outdated = false;
	}

	/** Removes duplicates: an entry that moves between two requests is contained in both pages. */
	#arrange(items: readonly T[]): T[] {
		const { idOf, shows } = this.#options;
		return distinctBy(this.#pinned ? [this.#pinned, ...items] : items, idOf).filter(shows);
	}
}

/** Malformed entries without an ID can't be rendered as keyed items or used as a cursor. */
function isSound<T>(item: T, idOf: (item: T) => string): boolean {
	try {
		return Boolean(idOf(item));
	} catch {
		return false;
	}
}

/**
 * An empty page, or one that ends at the same entry as the previous page, ends the list, even if
 * `totalItems` is higher or unknown. Otherwise it would be requested forever.
 */
function isEnd<T>(page: readonly T[], last: T | undefined, idOf: (item: T) => string): boolean {
	const end = page.findLast((item) => isSound(item, idOf));
	return end === undefined || (last !== undefined && idOf(end) === idOf(last));
}
