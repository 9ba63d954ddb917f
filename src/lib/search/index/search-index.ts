import { createSubscriber } from 'svelte/reactivity';
import { buildSearchFilter, sortSeries, type SearchCriteria, type SearchSort } from './criteria.ts';
import { loadRecords, saveRecord } from './database-store.ts';
import {
	diffHashTable,
	fetchHashTable,
	fetchIndexChunk,
	INDEX_VERSION,
	splitName,
	unpack,
	type HashTableEntry,
	type IndexEnvironment
} from './pieces.ts';
import { decodeIndexRows, type IndexedSerie } from './rows.ts';
import { freeMoment, inSlices } from './slices.ts';
import { TextIndex } from './text-index.ts';

export interface SearchResults {
	page: IndexedSerie[];
	totalPages: number;
	totalItems: number;
}

/** The stored pieces, all at once or one after the other. */
type LoadHashTable = () => Promise<HashTableEntry[]> | AsyncIterable<HashTableEntry>;

export interface SyncResult {
	error: boolean;
	msg: unknown;
}

/** A query that finds fewer is tried again for mistyped words. */
const ENOUGH_RESULTS = 6;
const PARALLEL_DOWNLOADS = 6;
const BY_TITLE: SearchSort = { field: 'title', direction: 'asc' };
/** How many titles are sorted at a time. */
const STRETCH = 1000;

const nameOf = ({ field, direction }: SearchSort) => `${field} ${direction === 'asc'}`;

/** The whole catalogue on the device: kept up to date in pieces, searched without the service. */
export class SearchIndex {
	readonly textIndex = new TextIndex();
	readonly maxRetry = 3;
	readonly saveHashTable: (entry: HashTableEntry, staleCursors?: string[]) => Promise<void>;
	readonly loadHashTable: LoadHashTable;
	/** Resolves once the stored pieces are read, also when there are none. */
	readonly loaded: Promise<void>;

	readonly #hashTableURL: string;
	readonly #environment: IndexEnvironment;
	/** What the index holds of each piece; an empty hash where it must be fetched again. */
	readonly #hashes: Record<string, string> = {};
	/** Tells markup that looked up a series that some came or changed. */
	#tell = () => {};
	readonly #follow = createSubscriber((update) => {
		this.#tell = update;
	});
	/** The catalogue in the orders that were asked for. */
	#orders = new Map<string, readonly IndexedSerie[]>();

	#pageLimit: number;
	#lastSearch: readonly IndexedSerie[] = [];
	#lastIndex = 0;

	constructor(
		baseUrl: string,
		pageLimit: number,
		environment: IndexEnvironment = 'fe',
		saveHashTable = saveRecord,
		loadHashTable: LoadHashTable = loadRecords
	) {
		this.#hashTableURL = `${baseUrl}/hashtable-${INDEX_VERSION}.json`;
		this.#pageLimit = pageLimit;
		this.#environment = environment;
		this.saveHashTable = saveHashTable;
		this.loadHashTable = loadHashTable;
		this.loaded = this.#load().catch((error) => {
			console.warn('The stored series index cannot be read.', error);
		});
	}

	async #load(): Promise<void> {
		for await (const { cursor, hash, chunk } of await this.loadHashTable()) {
			this.#hashes[cursor] = '';
			if (!hash.endsWith(INDEX_VERSION)) continue;
			try {
				await this.#apply(chunk instanceof Uint8Array ? await unpack(chunk) : chunk);
				this.#hashes[cursor] = hash;
			} catch {
				// A damaged piece is fetched again by the next synchronisation.
			}
		}
		this.#settle();
	}

	#apply(rows: unknown[]): Promise<void> {
		return inSlices(decodeIndexRows(rows), (serie) => this.addOrUpdateSerie(serie));
	}

	addOrUpdateSerie(serie: IndexedSerie): void {
		const { en, it, jp } = serie.title;
		serie.titleFull = [...new Set([en, it, jp])].join(' ').trim();
		this.textIndex.put(serie);
		this.#orders = new Map();
	}

	#settle(): void {
		this.#tell();
		void this.#prepareTitles();
	}

	/** The order that takes longest and is asked for most. */
	async #prepareTitles(): Promise<void> {
		const orders = this.#orders;
		const { all } = this.textIndex;
		const starts = Array.from({ length: Math.ceil(all.length / STRETCH) }, (_, n) => n * STRETCH);
		const sorted: IndexedSerie[] = [];
		await inSlices(starts, (start) => {
			sorted.push(...sortSeries(all.slice(start, start + STRETCH), BY_TITLE));
		});
		await freeMoment();
		// With whole stretches in order, little is left to do. If the index has changed meanwhile,
		// nobody reads these orders any more.
		orders.set(nameOf(BY_TITLE), sortSeries(sorted, BY_TITLE));
	}

	/** Fetches the pieces that changed. What arrives is kept, even if the rest fails. */
	async sync({ retries = this.maxRetry } = {}): Promise<SyncResult> {
		// A stored series must never replace a fetched one.
		await this.loaded;
		try {
			const names = await fetchHashTable(this.#hashTableURL);
			if (!names) return { error: true, msg: 'Hashtable not found' };
			const { chunksToFetch, chunksToDelete } = diffHashTable(names, this.#hashes);
			if (chunksToFetch.length > 0) await this.#fetchAll(chunksToFetch, chunksToDelete, retries);
			if (this.textIndex.size === 0) return { error: true, msg: 'No series' };
			return { error: false, msg: chunksToFetch.length > 0 ? 'Sync completed!' : 'Already synced' };
		} catch (error) {
			return { error: true, msg: error };
		}
	}

	async #fetchAll(names: string[], stale: Record<string, string[]>, tries: number): Promise<void> {
		const waiting = [...names];
		let failure: unknown;
		const fetchNext = async () => {
			for (let name = waiting.shift(); name; name = waiting.shift()) {
				try {
					await this.#fetchPiece(name, stale[splitName(name).cursor], tries);
				} catch (error) {
					failure = error;
					waiting.length = 0;
				}
			}
		};
		await Promise.all(Array.from({ length: PARALLEL_DOWNLOADS }, fetchNext));
		this.#settle();
		if (failure) throw failure;
	}

	async #fetchPiece(name: string, stale: string[] = [], tries: number): Promise<void> {
		const directory = this.#hashTableURL.slice(0, this.#hashTableURL.lastIndexOf('/') + 1);
		const bytes = await fetchIndexChunk(directory, name, tries);
		if (!bytes) return;
		const { cursor, hash } = splitName(name);
		try {
			const rows = await unpack(bytes);
			await this.#apply(rows);
			const chunk = this.#environment === 'app' ? rows : bytes;
			void this.saveHashTable({ cursor, hash, chunk }, stale).catch(() => {});
		} catch (error) {
			console.warn(`The piece ${name} of the series index is damaged.`, error);
			return;
		}
		this.#hashes[cursor] = hash;
		for (const gone of stale) delete this.#hashes[gone];
	}

	/** The series of a path. Markup that calls this follows later changes of the index. */
	get(pathName: string): IndexedSerie | undefined {
		this.#follow();
		const serie = this.textIndex.get(pathName);
		return serie?.show ? serie : undefined;
	}

	/** Everything that fits, in order. Leaves the paging of `search` alone. */
	find(query = '', criteria?: SearchCriteria): readonly IndexedSerie[] {
		const { sort, selectedPathName } = criteria ?? {};
		const fits = criteria ? buildSearchFilter(criteria).filter : () => true;
		const selected =
			selectedPathName &&
			[...new Set(selectedPathName)].flatMap((pathName) => this.textIndex.get(pathName) ?? []);

		if (!query && !selected) return this.#inOrder(sort).filter(fits);
		const found = query ? this.#match(query, fits) : selected!.filter(fits);
		if (sort) return sortSeries(found, sort);
		return query && selected ? selected.filter((serie) => found.includes(serie)) : found;
	}

	#match(query: string, fits: (serie: IndexedSerie) => boolean): IndexedSerie[] {
		const found = this.textIndex.search(query).filter(fits);
		if (found.length >= ENOUGH_RESULTS) return found;
		return this.textIndex.search(query, { fuzzy: true }).filter(fits);
	}

	#inOrder(sort?: SearchSort): readonly IndexedSerie[] {
		if (!sort) return this.textIndex.all;
		const series = this.#orders.get(nameOf(sort)) ?? sortSeries(this.textIndex.all, sort);
		this.#orders.set(nameOf(sort), series);
		return series;
	}

	/** The first page of what fits. The next ones belong to the latest search, whoever made it. */
	search(query = '', criteria?: SearchCriteria): SearchResults {
		this.#needSeries();
		this.#lastSearch = this.find(query, criteria);
		this.#lastIndex = this.#pageLimit;
		return {
			page: this.#lastSearch.slice(0, this.#pageLimit),
			totalPages: Math.ceil(this.totalItems / this.#pageLimit),
			totalItems: this.totalItems
		};
	}

	/** After the last page, that page again. */
	getNextPage(): IndexedSerie[] | undefined {
		this.#needSeries();
		if (this.totalItems === 0) return undefined;
		if (this.#lastIndex < this.totalItems) this.#lastIndex += this.#pageLimit;
		return this.#lastSearch.slice(this.#lastIndex - this.#pageLimit, this.#lastIndex);
	}

	getPrevPage(): IndexedSerie[] | undefined {
		this.#needSeries();
		if (this.totalItems === 0) return undefined;
		this.#lastIndex = Math.max(this.#lastIndex - this.#pageLimit, this.#pageLimit);
		return this.#lastSearch.slice(this.#lastIndex - this.#pageLimit, this.#lastIndex);
	}

	#needSeries(): void {
		if (this.textIndex.size === 0) throw new Error('fetchData first!');
	}

	get totalItems(): number {
		return this.#lastSearch.length;
	}

	get pageLimit(): number {
		return this.#pageLimit;
	}

	set pageLimit(limit: number) {
		if (limit > 0) this.#pageLimit = limit;
	}
}
