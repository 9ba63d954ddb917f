import type { ApiResult } from '../api/request.ts';
import { distinctBy } from '../helpers.ts';
import type { Cursor, Page } from '../records.ts';
import { refreshWhileShown } from './refresh-while-shown.svelte.ts';

export interface PagedListOptions<T> {
	/** Asks for the entries after the cursor; its last answer wins over earlier ones. */
	load: (cursor: Cursor) => Promise<ApiResult<Page<T>>>;
	limit?: number;
	idOf?: (item: T) => string;
	/** The value of the field that the list is sorted by. */
	sortValueOf?: (item: T) => string | number | undefined;
	/** False for entries that the service sends and the screen leaves out. */
	shows?: (item: T) => boolean;
}

/** A list that grows page by page as its reader reaches the end, wherever its entries come from. */
export interface GrowingList<T> {
	readonly items: readonly T[];
	readonly totalItems: number;
	readonly loading: boolean;
	/** The last page failed; what was loaded before stays. */
	readonly error: boolean;
	/** The first page has arrived. */
	readonly ready: boolean;
	readonly empty: boolean;
	readonly complete: boolean;
	/** The entries shown answer an earlier question: the new ones are on their way, or failed. */
	readonly outdated?: boolean;
	more(): Promise<void>;
}

/** So many entries at once lead soon to one that is far away. */
const FAR = 100;

/** The list that the service sends in pages. */
export class PagedList<T> implements GrowingList<T> {
	totalItems = $state(0);
	loading = $state(false);
	error = $state(false);
	ready = $state(false);
	outdated = $state(false);

	#items = $state.raw<T[]>([]);
	readonly #options: Required<PagedListOptions<T>>;
	/** The last entry as fetched: the cursor must not follow what screens remove or filter. */
	#last: T | undefined;
	#lead: T | undefined;
	#fetched = $state(0);
	#request = 0;
	#answer: Promise<void> | undefined;
	#distrusted = $state(false);
	readonly #refreshWhileShown = refreshWhileShown(
		// After a failure somebody has to ask for it.
		() => this.#distrusted && !this.loading && !this.error,
		() => this.refresh()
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

	/** Where none of the first entries is shown, the next ones may be. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	get complete(): boolean {
		return this.ready && this.#fetched >= this.totalItems;
	}

	/** Starts again from the first page; the entries shown stay until it arrives. */
	reload(): Promise<void> {
		this.outdated = this.ready;
		this.#lead = undefined;
		return this.#fetch(true);
	}

	/** Asks again for all that is shown, which something has changed: nobody loses their place. */
	refresh(): Promise<void> {
		return this.#fetch(true, Math.max(this.#options.limit, this.#fetched));
	}

	/** Something has changed it in a way that only the service can tell: it is renewed as soon as it is shown. */
	markStale(): void {
		this.#distrusted = this.ready || this.loading;
	}

	/**
	 * Loads the next page, or again what is distrusted, unless it is on its way or there is no more. Where
	 * nothing is shown so far, what is may be far away.
	 */
	async more(limit = this.ready && this.#items.length === 0 ? FAR : undefined): Promise<void> {
		if (this.loading) return;
		const first = this.outdated || !this.ready;
		if (!first && this.#distrusted) await this.refresh();
		else if (first || !this.complete) await this.#fetch(first, limit);
	}

	/** Loads on until an entry has come; false when there is none, or no answer. */
	async reach(id: string): Promise<boolean> {
		const isHere = () => this.items.some((item) => this.#options.idOf(item) === id);
		while (!isHere() && !this.complete) {
			await (this.loading ? this.#answer : this.more(FAR));
			if (this.error) return false;
		}
		return isHere();
	}

	/** Forgets everything, and any answer still on its way. */
	clear(): void {
		this.#request++;
		this.#last = this.#lead = undefined;
		this.#fetched = 0;
		this.items = [];
		this.totalItems = 0;
		this.loading = this.error = this.ready = this.outdated = this.#distrusted = false;
	}

	/** Shows one entry before all others, whichever page holds it, until the list is asked for anew. */
	lead(item: T): void {
		this.#lead = item;
		this.items = this.#arrange(this.items);
	}

	remove(id: string): void {
		const { idOf } = this.#options;
		// What is on its way may still hold it.
		if (this.loading) this.markStale();
		const items = this.items.filter((item) => idOf(item) !== id);
		if (this.#lead && idOf(this.#lead) === id) this.#lead = undefined;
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
		// It comes with the first page.
		if (!this.ready) return;
		this.#lead = undefined;
		this.items = [item, ...this.items];
		this.totalItems++;
		this.#fetched++;
	}

	/** One more has its place at the end: it comes with its page, after those that others have added. */
	lengthen(): void {
		// What is on its way may not hold it yet.
		if (this.loading) this.markStale();
		// Some that are still shown may be gone, and count no more.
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
		if (first) this.#distrusted = false;
		const last = first ? undefined : this.#last;
		const lastItemId = last && idOf(last);
		const { data, error } = await load({
			limit,
			lastItemId,
			lastItemSortField: last && sortValueOf(last)
		});
		if (request !== this.#request) return;

		this.loading = false;
		this.error = error;
		if (error) {
			if (first) this.markStale();
			return;
		}
		const { page, totalItems } = data;
		const sound = page.filter((item) => isSound(item, idOf));
		this.#last = sound.at(-1) ?? last;
		this.#fetched = page.length + (first ? 0 : this.#fetched);
		// A page that leads no further ends the list whatever the service counts.
		const isEnd = sound.length === 0 || idOf(sound.at(-1)!) === lastItemId;
		this.totalItems = isEnd ? this.#fetched : totalItems;
		this.items = this.#arrange(first ? sound : [...this.items, ...sound]);
		this.ready = true;
		this.outdated = false;
	}

	/** Entries that moved between two pages are sent twice. */
	#arrange(items: readonly T[]): T[] {
		const { idOf, shows } = this.#options;
		return distinctBy(this.#lead ? [this.#lead, ...items] : items, idOf).filter(shows);
	}
}

/** An entry that cannot be told from others could be neither shown nor followed. */
function isSound<T>(item: T, idOf: (item: T) => string): boolean {
	try {
		return Boolean(idOf(item));
	} catch {
		return false;
	}
}
