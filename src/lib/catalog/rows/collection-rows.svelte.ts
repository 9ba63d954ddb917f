import { derived } from 'svelte/store';
import { getCollectionRows, toCollectionRows, type RawCollectionRows } from '#lib/core/api/app.ts';
import { decode } from '#lib/core/api/decode.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { readCacheJson, writeCacheJson } from '#lib/core/files.ts';
import { isFresh } from '#lib/core/helpers.ts';
import type { Carousel, CarouselEntry, CollectionRows, Serie } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { isSentComplete, hasContent, showsSeries } from './row-content.ts';
import { RowQueue } from './row-queue.ts';
import { findRowSeries } from './row-series.ts';
import { withTagPictures } from './tag-columns.ts';

const LIFETIME_MS = 30 * 60 * 1000;
const FIRST_ROWS = 3;

interface RowsCacheEntry {
	data: CollectionRows;
	/** Milliseconds since the epoch. */
	timestamp: number;
}

export class PageRow {
	readonly row: number;
	carousel = $state.raw<Carousel>()!;
	series = $state.raw<readonly Serie[]>([]);
	/** "gone": the cached page lists the row, but the service no longer has it. */
	status = $state<'unseen' | 'loading' | 'ready' | 'failed' | 'gone'>('unseen');
	/** False for rows further down the page until the rest of their record is loaded. */
	complete: boolean;
	/** Last rendered height in px. */
	height?: number | null;

	constructor({ row, carousel }: CarouselEntry) {
		this.row = row;
		this.carousel = carousel;
		this.complete = row < FIRST_ROWS || isSentComplete(carousel);
	}

	get failed(): boolean {
		return this.status === 'failed' && !hasContent(this.carousel, this.series);
	}
	/** Whether the row has finished loading and has no content. */
	get empty(): boolean {
		if (this.status !== 'ready') return this.status === 'gone';
		return !hasContent(this.carousel, this.series);
	}
}

/**
 * Rows of one page, loaded as they scroll near the viewport. Kept in memory so that Back restores the
 * page.
 */
class PageRows {
	rows = $state.raw<readonly PageRow[]>([]);
	/** Whether the request failed and no cached rows exist. */
	failed = $state(false);

	readonly #name: string;
	readonly #cachePath: string;
	readonly #queue = new RowQueue<PageRow>((row) => this.#loadRecord(row));
	#timestamp = 0;

	constructor(name: string, cachePath: string) {
		this.#name = name;
		this.#cachePath = cachePath;
	}

	get #isCurrent(): boolean {
		return this.#isShown && isFresh(this.#timestamp, LIFETIME_MS);
	}
	get #isShown(): boolean {
		return this.rows.length > 0;
	}

	/**
	 * Refreshes outdated rows each time the page opens. Displayed rows aren't replaced if `isInUse` returns
	 * true when the new ones are loaded.
	 */
	async open(isInUse: () => boolean): Promise<void> {
		if (this.#isCurrent) return;
		this.failed = false;
		const stored = this.#isShown || !this.#cachePath ? undefined : await this.#readStored();
		const isCurrent = stored && isFresh(stored.timestamp, LIFETIME_MS);
		// If the request fails, outdated cached rows are better than an empty page.
		const entry = isCurrent ? stored : ((await this.#requestRows()) ?? stored);
		this.failed = !this.#isShown && !entry;
		if (!entry) return;

		const rows = entry.data.carousels.map((row) => new PageRow(row));
		// Loads the first rows before they replace those on the screen, so that no skeletons flash up.
		if (this.#isShown) await Promise.all(rows.slice(0, FIRST_ROWS).map((row) => this.loadRow(row)));
		// Race condition: leaving and reopening the page during the request starts a second one.
		if (this.#isCurrent || (this.#isShown && isInUse())) return;
		this.rows = rows;
		this.#timestamp = entry.timestamp;
	}

	/** Loads the content of a row that scrolls into view, also again after a failure. */
	async loadRow(row: PageRow): Promise<void> {
		if (row.status !== 'unseen' && row.status !== 'failed') return;
		row.status = 'loading';
		if (row.complete) await this.#fill(row);
		else this.#queue.add(row);
	}

	/** Removes a review or playlist that was deleted on another screen. */
	drop(list: 'reviews' | 'playlists', id: string): void {
		for (const row of this.rows) {
			const entries: { _id: string }[] = row.carousel[list] ?? [];
			const others = entries.filter(({ _id }) => _id !== id);
			if (others.length < entries.length) row.carousel = { ...row.carousel, [list]: others };
		}
	}

	/** Older versions of the app stored the unconverted response. */
	async #readStored(): Promise<RowsCacheEntry | undefined> {
		const text = await readCacheJson<string>(this.#cachePath, false);
		try {
			const stored = decode(text ?? '') as { data: RawCollectionRows; timestamp: number };
			const data = toCollectionRows(stored.data);
			return data.carousels.length > 0 ? { ...stored, data } : undefined;
		} catch {
			return undefined;
		}
	}

	/** A response without rows counts as a failure, so that it isn't cached. */
	async #requestRows(): Promise<RowsCacheEntry | undefined> {
		const { data, error } = await getCollectionRows({
			name: this.#name,
			limit: FIRST_ROWS,
			row: 0
		});
		if (error || data.carousels.length === 0) return undefined;
		const entry: RowsCacheEntry = { data, timestamp: Date.now() };
		if (this.#cachePath) void writeCacheJson(this.#cachePath, entry);
		return entry;
	}

	async #loadRecord(row: PageRow): Promise<void> {
		const { data, error } = await getCollectionRows({ name: this.#name, limit: 1, row: row.row });
		const entry = error ? undefined : data.carousels[0];
		if (!entry) {
			row.status = error ? 'failed' : 'gone';
			return;
		}
		row.complete = true;
		void this.#fill(row, entry.carousel);
	}

	/** Loads the series and pictures that the row's record only refers to by name. */
	async #fill(row: PageRow, record = row.carousel): Promise<void> {
		const [carousel, series] = await Promise.all([
			withTagPictures(record),
			showsSeries(record) ? findRowSeries(record) : []
		]);
		row.carousel = carousel;
		if (series) row.series = series;
		row.status = series ? 'ready' : 'failed';
	}
}

/**
 * By name of the collection. Emptied when the user changes, because the service personalises the rows.
 */
let pages: Record<string, PageRows> = {};
derived(user, ({ _id }) => _id).subscribe(() => (pages = {}));

export const rowsOf = (name: string, cachePath: string) =>
	(pages[name] ??= new PageRows(name, cachePath));

subscribe('review', ({ reviewId, review }) => {
	if (!review) for (const page of Object.values(pages)) page.drop('reviews', reviewId);
});
subscribe('playlist', ({ playlist: { _id }, change }) => {
	if (change === 'deleted') for (const page of Object.values(pages)) page.drop('playlists', _id);
});
