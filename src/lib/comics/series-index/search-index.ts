import { createSubscriber } from 'svelte/reactivity';
import { CatalogueBuild } from './catalogue-build.ts';
import { Catalogue, type FoundSeries } from './catalogue.ts';
import type { SearchCriteria } from './criteria.ts';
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
} from './index-chunks.ts';
import type { IndexedSerie } from './rows.ts';

export interface SearchResults {
	page: IndexedSerie[];
	totalPages: number;
	totalItems: number;
}

/** Loads the stored chunks, either all at once or as a stream. */
type LoadHashTable = () => Promise<HashTableEntry[]> | AsyncIterable<HashTableEntry>;

export interface SyncResult {
	error: boolean;
	msg: unknown;
}

/** Browsers allow six connections per host over HTTP/1.1. Two remain free for images. */
const PARALLEL_DOWNLOADS = 4;

/** Local search index of the whole catalogue. It is synchronised in chunks and works offline. */
export class SearchIndex {
	readonly maxRetry = 3;
	readonly saveHashTable: (entry: HashTableEntry, staleCursors?: string[]) => Promise<void>;
	readonly loadHashTable: LoadHashTable;
	/** Resolves when the stored chunks are loaded. */
	readonly loaded: Promise<void>;

	readonly #hashTableURL: string;
	readonly #environment: IndexEnvironment;
	/** Hash of each loaded chunk by cursor. An empty hash means that it must be downloaded again. */
	readonly #hashes: Record<string, string> = {};
	/** Notifies Svelte that records have changed, for components that use `get`. */
	#tell = () => {};
	readonly #follow = createSubscriber((update) => {
		this.#tell = update;
	});

	#textIndex = new Catalogue();
	#pageLimit: number;
	#lastSearch = this.find();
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
		const build = new CatalogueBuild();
		for await (const entry of await this.loadHashTable()) {
			this.#hashes[entry.cursor] = '';
			if (entry.hash.endsWith(INDEX_VERSION)) build.add(entry);
		}
		if (!build.empty) await this.#take(build);
	}

	async #take(build: CatalogueBuild): Promise<void> {
		const data = await build.finish();
		Object.assign(this.#hashes, data.hashes);
		this.#textIndex = new Catalogue(data);
		this.#tell();
	}

	/** Downloads changed chunks. Successfully downloaded ones are kept even if others fail. */
	async sync({ retries = this.maxRetry } = {}): Promise<SyncResult> {
		// Waits for the stored chunks, which would otherwise overwrite newer ones.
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
		const build = new CatalogueBuild();
		const { rows } = this.textIndex;
		if (rows) build.add({ cursor: '', hash: '', chunk: rows });
		let failure: unknown;
		const fetchNext = async () => {
			for (let name = waiting.shift(); name; name = waiting.shift()) {
				try {
					const entry = await this.#fetchEntry(name, stale[splitName(name).cursor], tries);
					if (entry) build.add(entry);
				} catch (error) {
					failure = error;
					waiting.length = 0;
				}
			}
		};
		await Promise.all(Array.from({ length: PARALLEL_DOWNLOADS }, fetchNext));
		if (!build.empty) await this.#take(build);
		if (failure) throw failure;
	}

	async #fetchEntry(
		name: string,
		stale: string[] = [],
		tries: number
	): Promise<HashTableEntry | undefined> {
		const directory = this.#hashTableURL.slice(0, this.#hashTableURL.lastIndexOf('/') + 1);
		const bytes = await fetchIndexChunk(directory, name, tries);
		if (!bytes) return undefined;
		try {
			const chunk = this.#environment === 'app' ? await unpack(bytes) : bytes;
			const entry = { ...splitName(name), chunk };
			void this.saveHashTable(entry, stale).catch(() => {});
			for (const gone of stale) delete this.#hashes[gone];
			return entry;
		} catch (error) {
			console.warn(`The chunk ${name} of the series index is damaged.`, error);
			return undefined;
		}
	}

	/** Returns a series by path name. Reactive: components update when the index changes. */
	get(pathName: string): IndexedSerie | undefined {
		this.#follow();
		return this.textIndex.get(pathName);
	}

	/** Returns all matching series. Doesn't affect the pagination of `search`. */
	find(query = '', criteria?: SearchCriteria): FoundSeries {
		return this.textIndex.find(query, criteria);
	}

	/** Returns the first page of results. `getNextPage` continues the most recent search of any caller. */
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

	/** Returns the last page again if there are no further ones. */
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

	get textIndex(): Catalogue {
		return this.#textIndex;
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
