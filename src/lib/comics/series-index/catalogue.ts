import type { CatalogueData } from './catalogue-builder.ts';
import { buildSearchFilter, sortSeries, type SearchCriteria } from './criteria.ts';
import { decodeIndexRows, type IndexedSerie } from './rows.ts';
import { searchText } from './text-index.ts';

/** If a search has fewer results than this, it also looks for misspelled words. */
const ENOUGH_RESULTS = 6;

/** Search results. Records are only parsed for the slice that a screen displays. */
export class FoundSeries {
	readonly #catalogue: Catalogue;
	readonly #positions: readonly number[];
	/** Number of results that match the words exactly. */
	readonly sure: number;

	constructor(catalogue: Catalogue, positions: readonly number[], sure = positions.length) {
		this.#catalogue = catalogue;
		this.#positions = positions;
		this.sure = sure;
	}

	get length(): number {
		return this.#positions.length;
	}

	slice(start?: number, end?: number): IndexedSerie[] {
		return this.#positions.slice(start, end).map((position) => this.#catalogue.at(position));
	}
}

/** Searchable catalogue of all series. Records are parsed on first access. */
export class Catalogue {
	readonly #data?: CatalogueData;
	readonly #all: readonly number[];
	readonly #records = new Map<number, IndexedSerie>();

	constructor(data?: CatalogueData) {
		this.#data = data;
		this.#all = [...Array(data?.positions.size ?? 0).keys()];
	}

	get size(): number {
		return this.#all.length;
	}

	/** Records of all series as JSON, encoded in UTF-8. */
	get rows(): Uint8Array | undefined {
		return this.#data?.rows;
	}

	has(pathName: string): boolean {
		return this.#data?.positions.has(pathName) ?? false;
	}

	/** Returns the series, unless it is hidden. */
	get(pathName: string): IndexedSerie | undefined {
		const position = this.#data?.positions.get(pathName);
		const shown = position !== undefined && this.#data!.columns.numbers.show[position] === 1;
		return shown ? this.at(position) : undefined;
	}

	at(position: number): IndexedSerie {
		const known = this.#records.get(position);
		if (known) return known;
		const { rows, starts } = this.#data!;
		// Removes the comma and line feed between rows, or the closing bracket of the array.
		const row = rows.subarray(starts[position], starts[position + 1]! - 2);
		const [serie] = decodeIndexRows(JSON.parse(`[${new TextDecoder().decode(row)}]`));
		this.#records.set(position, serie!);
		return serie!;
	}

	/** Returns all matching series in the order of `criteria.sort`, or by relevance. */
	find(query: string, criteria?: SearchCriteria): FoundSeries {
		if (!this.#data) return new FoundSeries(this, []);
		const { columns, positions } = this.#data;
		const { sort, selectedPathName } = criteria ?? {};
		const selected =
			selectedPathName &&
			new Set(selectedPathName.flatMap((pathName) => positions.get(pathName) ?? []));
		const fits = criteria ? buildSearchFilter(criteria, columns).filter : () => true;
		const inOrder = (found: readonly number[]) => (sort ? sortSeries(found, sort, columns) : found);

		if (!query) {
			const all = selected ? [...selected] : this.#all;
			return new FoundSeries(this, inOrder(criteria ? all.filter(fits) : all));
		}
		const isWanted = (position: number) => (!selected || selected.has(position)) && fits(position);
		const { sure, mistyped } = this.#match(query, isWanted);
		// Sorting by popularity only breaks ties between equally relevant results. Any other order applies to
		// all results, because users look for a certain position in it.
		const groups = sort && sort.field !== 'popularity' ? [sure.flat()] : sure;
		// Exact matches come before results for misspelled words, whatever the sort order.
		const found = [...groups, mistyped].flatMap(inOrder);
		// Without a sort order, selected series keep the order of the selection.
		const places = selected && !sort ? [...selected] : [];
		if (places.length > 0) found.sort((a, b) => places.indexOf(a) - places.indexOf(b));
		return new FoundSeries(this, found, found.length - mistyped.length);
	}

	#match(query: string, fits: (position: number) => boolean) {
		const { text } = this.#data!;
		const sure = searchText(text, query, { fits });
		const found = new Set(sure.flat());
		if (found.size >= ENOUGH_RESULTS) return { sure, mistyped: [] };
		const isNew = (position: number) => !found.has(position) && fits(position);
		return { sure, mistyped: searchText(text, query, { fits: isNew, fuzzy: true }).flat() };
	}
}
