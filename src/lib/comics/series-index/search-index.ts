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
} from './pieces.ts';
import type { IndexedSerie } from './rows.ts';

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

/** Browsers keep six connections to a host: two stay free for the covers, however long these take. */
const PARALLEL_DOWNLOADS = 4;

/** The whole catalogue on the device: kept up to date in pieces, searched without the service. */
export class SearchIndex {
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
		for await (const piece of await this.loadHashTable()) {
			this.#hashes[piece.cursor] = '';
			if (piece.hash.endsWith(INDEX_VERSION)) build.add(piece);
		}
		if (!build.empty) await this.#take(build);
	}

	async #take(build: CatalogueBuild): Promise<void> {
		const data = await build.finish();
		Object.assign(this.#hashes, data.hashes);
		this.#textIndex = new Catalogue(data);
		this.#tell();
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
		const build = new CatalogueBuild();
		const { rows } = this.textIndex;
		if (rows) build.add({ cursor: '', hash: '', chunk: rows });
		let failure: unknown;
		const fetchNext = async () => {
			for (let name = waiting.shift(); name; name = waiting.shift()) {
				try {
					const piece = await this.#fetchPiece(name, stale[splitName(name).cursor], tries);
					if (piece) build.add(piece);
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

	async #fetchPiece(
		name: string,
		stale: string[] = [],
		tries: number
	): Promise<HashTableEntry | undefined> {
		const directory = this.#hashTableURL.slice(0, this.#hashTableURL.lastIndexOf('/') + 1);
		const bytes = await fetchIndexChunk(directory, name, tries);
		if (!bytes) return undefined;
		try {
			const chunk = this.#environment === 'app' ? await unpack(bytes) : bytes;
			const piece = { ...splitName(name), chunk };
			void this.saveHashTable(piece, stale).catch(() => {});
			for (const gone of stale) delete this.#hashes[gone];
			return piece;
		} catch (error) {
			console.warn(`The piece ${name} of the series index is damaged.`, error);
			return undefined;
		}
	}

	/** The series of a path. Markup that calls this follows later changes of the index. */
	get(pathName: string): IndexedSerie | undefined {
		this.#follow();
		return this.textIndex.get(pathName);
	}

	/** Everything that fits, in order. Leaves the paging of `search` alone. */
	find(query = '', criteria?: SearchCriteria): FoundSeries {
		return this.textIndex.find(query, criteria);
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
