import { derived } from 'svelte/store';
import { getCollectionRows } from '#lib/core/api/app.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { readCacheJson, writeCacheJson } from '#lib/core/files.ts';
import { isFresh } from '#lib/core/helpers.ts';
import type { Carousel, CarouselEntry, CollectionRows, Serie } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { comesWhole, hasContent, showsSeries } from './row-content.ts';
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

/** A row and what it has loaded. */
export class PageRow {
	readonly row: number;
	carousel = $state.raw<Carousel>()!;
	/** Those that the record names or searches for. */
	series = $state.raw<readonly Serie[]>([]);
	/** "gone" when the page has become shorter since its rows were stored. */
	status = $state<'unseen' | 'loading' | 'ready' | 'failed' | 'gone'>('unseen');
	/** The record has arrived in full. */
	whole: boolean;
	/** As it was drawn last, in px. */
	height?: number | null;

	constructor({ row, carousel }: CarouselEntry) {
		this.row = row;
		this.carousel = carousel;
		this.whole = row < FIRST_ROWS || comesWhole(carousel);
	}

	get failed(): boolean {
		return this.status === 'failed' && !hasContent(this.carousel, this.series);
	}
	/** There is nothing to show, and nothing to come. */
	get empty(): boolean {
		if (this.status !== 'ready') return this.status === 'gone';
		return !hasContent(this.carousel, this.series);
	}
}

/**
 * The rows of one page: the first ones come together, each further one when it is about to be seen.
 * They stay while other pages are shown, so that the page comes back as it was.
 */
class PageRows {
	rows = $state.raw<readonly PageRow[]>([]);
	/** There is nothing to show. */
	failed = $state(false);

	readonly #name: string;
	readonly #cachePath: string;
	readonly #queue = new RowQueue<PageRow>((row) => this.#complete(row));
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
	 * Brings them up to date, each time the page opens. What is shown stays until newer rows have come,
	 * and longer if somebody `isReading` it.
	 */
	async open(isReading: () => boolean): Promise<void> {
		if (this.#isCurrent) return;
		this.failed = false;
		const stored = this.#isShown || !this.#cachePath ? undefined : await this.#readStored();
		const isCurrent = stored && isFresh(stored.timestamp, LIFETIME_MS);
		// Old rows are better than none.
		const entry = isCurrent ? stored : ((await this.#askService()) ?? stored);
		// Whoever has left the page and come back meanwhile has asked twice.
		if (this.#isCurrent) return;
		this.failed = !this.#isShown && !entry;
		if (!entry) return;

		const rows = entry.data.carousels.map((row) => new PageRow(row));
		// They take their place at once, without outlines in between.
		if (this.#isShown) await Promise.all(rows.slice(0, FIRST_ROWS).map((row) => this.see(row)));
		if (this.#isShown && isReading()) return;
		this.rows = rows;
		this.#timestamp = entry.timestamp;
	}

	/** Loads what a row that comes into view still lacks, and again what failed before. */
	async see(row: PageRow): Promise<void> {
		if (row.status !== 'unseen' && row.status !== 'failed') return;
		row.status = 'loading';
		if (row.whole) await this.#fill(row);
		else this.#queue.add(row);
	}

	/** What one of its lists shows was deleted on another screen. */
	drop(list: 'reviews' | 'playlists', id: string): void {
		for (const row of this.rows) {
			const entries: { _id: string }[] = row.carousel[list] ?? [];
			const others = entries.filter(({ _id }) => _id !== id);
			if (others.length < entries.length) row.carousel = { ...row.carousel, [list]: others };
		}
	}

	async #readStored(): Promise<RowsCacheEntry | undefined> {
		const stored = await readCacheJson<RowsCacheEntry>(this.#cachePath);
		return stored?.data?.carousels?.length ? stored : undefined;
	}

	/** A page without any row is a failure: it must neither stay nor be stored. */
	async #askService(): Promise<RowsCacheEntry | undefined> {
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

	async #complete(row: PageRow): Promise<void> {
		const { data, error } = await getCollectionRows({ name: this.#name, limit: 1, row: row.row });
		const entry = error ? undefined : data.carousels[0];
		if (!entry) {
			row.status = error ? 'failed' : 'gone';
			return;
		}
		row.whole = true;
		void this.#fill(row, entry.carousel);
	}

	/** Looks up what the record only names. */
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

/** By their names. The service made them for whoever uses the app now. */
let pages: Record<string, PageRows> = {};
derived(user, ({ _id }) => _id).subscribe(() => (pages = {}));

/** The rows of a page, as it was shown last. */
export const rowsOf = (name: string, cachePath: string) =>
	(pages[name] ??= new PageRows(name, cachePath));

subscribe('review', ({ reviewId, review }) => {
	if (!review) for (const page of Object.values(pages)) page.drop('reviews', reviewId);
});
subscribe('playlist', ({ playlist: { _id }, change }) => {
	if (change === 'deleted') for (const page of Object.values(pages)) page.drop('playlists', _id);
});
