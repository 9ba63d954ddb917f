import { getCollectionRows } from '#lib/core/api/app.ts';
import { readCacheJson, writeCacheJson } from '#lib/core/files.ts';
import type { Carousel, CollectionRows } from '#lib/core/records.ts';
import { showGenericError } from '#lib/core/notice.ts';
import { RowQueue } from './row-queue.ts';

const CACHE_LIFETIME_MS = 30 * 60 * 1000;
const FIRST_ROWS = 3;

interface RowsCacheEntry {
	data: CollectionRows;
	/** Milliseconds since the epoch. */
	timestamp: number;
}

export class PageRow {
	readonly row: number;
	carousel = $state.raw<Carousel>()!;
	hidden = $state(false);

	constructor(row: number, carousel: Carousel) {
		this.row = row;
		this.carousel = carousel;
	}
}

/** The rows of one page: the first ones come together, each further one when it is about to be seen. */
export class PageRows {
	rows = $state.raw<PageRow[]>([]);
	loading = $state(true);

	readonly #name: string;
	readonly #cachePath: string;
	readonly #queue = new RowQueue((row) => this.#complete(row), Array(FIRST_ROWS).keys());

	constructor(name: string, cachePath: string) {
		this.#name = name;
		this.#cachePath = cachePath;
	}

	async load(): Promise<void> {
		this.loading = true;
		const { carousels } = (await this.#readCache()) ?? (await this.#askService()) ?? {};
		this.rows = carousels?.map(({ row, carousel }) => new PageRow(row, carousel)) ?? [];
		this.loading = false;
	}

	/** Each time a row comes into view it gets its record anew, so that it can try again. */
	see(row: PageRow): void {
		const { carousel } = row;
		if (carousel.kind === 'carouselLink') return;
		row.carousel = { ...carousel, viewed: true };
		if (!loadsItself(carousel)) this.#queue.add(row.row);
	}

	async #readCache(): Promise<CollectionRows | undefined> {
		if (!this.#cachePath) return undefined;
		const cached = await readCacheJson<RowsCacheEntry>(this.#cachePath);
		return cached && Date.now() - cached.timestamp < CACHE_LIFETIME_MS ? cached.data : undefined;
	}

	async #askService(): Promise<CollectionRows | undefined> {
		const { data, error } = await getCollectionRows({
			name: this.#name,
			limit: FIRST_ROWS,
			row: 0
		});
		if (error) {
			showGenericError();
			return undefined;
		}
		const entry: RowsCacheEntry = { data, timestamp: Date.now() };
		if (this.#cachePath) void writeCacheJson(this.#cachePath, entry);
		return data;
	}

	async #complete(number: number): Promise<boolean> {
		const row = this.rows.find((one) => one.row === number)!;
		const { data, error } = await getCollectionRows({ name: this.#name, limit: 1, row: number });
		if (error) {
			showGenericError();
			return false;
		}
		const [entry] = data.carousels;
		// The page may have become shorter since its rows were stored.
		if (entry) row.carousel = { ...entry.carousel, viewed: true };
		else row.hidden = true;
		return true;
	}
}

/** These come whole in the first answer, but for the series, which they look up when seen. */
const loadsItself = ({ kind, layout }: Carousel) =>
	kind === 'carouselSeries' ||
	kind === 'carouselRanking' ||
	kind === 'carouselCollection' ||
	(kind === 'carouselPlaylist' && layout === 'single');
