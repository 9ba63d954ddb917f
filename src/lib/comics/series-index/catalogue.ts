import type { CatalogueData } from './catalogue-builder.ts';
import { buildSearchFilter, sortSeries, type SearchCriteria } from './criteria.ts';
import { decodeIndexRows, type IndexedSerie } from './rows.ts';
import { searchText } from './text-index.ts';

/** A query that finds fewer is tried again for mistyped words. */
const ENOUGH_RESULTS = 6;

/** A list of series, from which each screen takes the part that it shows. */
export class FoundSeries {
	readonly #catalogue: Catalogue;
	readonly #positions: readonly number[];
	/** How many hold the words as they were typed. */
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

/** Every series of the catalogue. Their records are read when somebody looks at them. */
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

	/** The values of all series, like one big piece. */
	get rows(): Uint8Array | undefined {
		return this.#data?.rows;
	}

	has(pathName: string): boolean {
		return this.#data?.positions.has(pathName) ?? false;
	}

	/** The series of a path, unless it is not to be shown. */
	get(pathName: string): IndexedSerie | undefined {
		const position = this.#data?.positions.get(pathName);
		const shown = position !== undefined && this.#data!.columns.numbers.show[position] === 1;
		return shown ? this.at(position) : undefined;
	}

	at(position: number): IndexedSerie {
		const known = this.#records.get(position);
		if (known) return known;
		const { rows, starts } = this.#data!;
		// Without the separator and the line feed, or the bracket at the end.
		const row = rows.subarray(starts[position], starts[position + 1]! - 2);
		const [serie] = decodeIndexRows(JSON.parse(`[${new TextDecoder().decode(row)}]`));
		this.#records.set(position, serie!);
		return serie!;
	}

	/** Everything that fits, in order. */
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
		// Popularity says which of those that fit alike comes first. Through a list from A to Z, or from
		// new to old, readers look for one place.
		const groups = sort && sort.field !== 'popularity' ? [sure.flat()] : sure;
		// What was surely looked for stands before what may have been, in whatever order each is.
		const found = [...groups, mistyped].flatMap(inOrder);
		// The selection has an order of its own.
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
