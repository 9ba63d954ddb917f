import type { Columns, NameColumn } from './columns.ts';

export interface SearchSort {
	/** Any other field sorts by popularity. "startDate" sorts by the last update. */
	field: 'title' | 'startDate' | 'ranking' | 'readingsPosition' | 'popularity' | (string & {});
	direction?: 'asc' | 'desc' | (string & {});
}

/** What a search is narrowed by. A list that is set, even an empty one, filters. */
export interface SearchCriteria {
	sort?: SearchSort;
	/** Only these; without a sort in this order. */
	selectedPathName?: string[];
	mustBePaper?: boolean;
	mustBeDigital?: boolean;
	mustHaveSubscription?: boolean;
	selectedCategories?: string[];
	mustNotHaveCategories?: string[];
	/** At least one of them, as in the other lists. */
	mustHaveGenres?: string[];
	mustNotHaveGenres?: string[];
	mustHaveSubgenres?: string[];
	mustNotHaveSubgenres?: string[];
	mustHaveHiddenGenres?: string[];
	mustNotHaveHiddenGenres?: string[];
	selectedStatus?: string[];
	selectedAuthors?: string[];
	mustNotHaveAuthors?: string[];
	selectedEditors?: string[];
	mustNotHaveEditors?: string[];
	fromYear?: number;
	toYear?: number;
	/** Prices are in euro. */
	minPrice?: number;
	maxPrice?: number;
	onlyPromo?: boolean;
}

type Test = (position: number) => boolean;

const FLAGS = {
	mustBePaper: 'paper',
	mustBeDigital: 'digital',
	mustHaveSubscription: 'subscription',
	onlyPromo: 'promo'
} as const;

const INCLUDED = {
	selectedEditors: 'editors',
	selectedAuthors: 'authors',
	selectedCategories: 'category',
	mustHaveGenres: 'genres',
	mustHaveSubgenres: 'subgenres',
	mustHaveHiddenGenres: 'hiddengenres',
	selectedStatus: 'status'
} as const;

const EXCLUDED = {
	mustNotHaveGenres: 'genres',
	mustNotHaveSubgenres: 'subgenres',
	mustNotHaveHiddenGenres: 'hiddengenres',
	mustNotHaveCategories: 'category',
	mustNotHaveAuthors: 'authors',
	mustNotHaveEditors: 'editors'
} as const;

const entriesOf = <T extends object>(table: T) =>
	Object.entries(table) as { [Key in keyof T]: [Key, T[Key]] }[keyof T][];

/** Tells which series fit, by their position. `selectedPathName` is left to the caller. */
export function buildSearchFilter(
	criteria: SearchCriteria,
	{ numbers, names }: Columns
): { filter: Test } {
	const { show, startYear, minPrice, maxPrice } = numbers;
	const tests: Test[] = [(position) => show[position] === 1];

	for (const [key, field] of entriesOf(FLAGS)) {
		const flags = numbers[field];
		if (criteria[key]) tests.push((position) => flags[position] === 1);
	}
	for (const [key, field] of entriesOf(INCLUDED)) {
		if (criteria[key]) tests.push(createNameTest(criteria[key], names[field], true));
	}
	for (const [key, field] of entriesOf(EXCLUDED)) {
		if (criteria[key]) tests.push(createNameTest(criteria[key], names[field], false));
	}
	const addLimits = (values: Float64Array, least?: number, most?: number) => {
		if (least) tests.push((position) => values[position]! >= least);
		if (most) tests.push((position) => values[position]! <= most);
	};
	addLimits(startYear, criteria.fromYear, criteria.toYear);
	addLimits(minPrice, criteria.minPrice);
	addLimits(maxPrice, undefined, criteria.maxPrice);
	return { filter: (position) => tests.every((test) => test(position)) };
}

/** Tells whether a series has one of the names, or has none of them. */
function createNameTest(wanted: string[], column: NameColumn, expected: boolean): Test {
	const { ids, starts } = column;
	// Where nobody filled anything in, nothing speaks against the series.
	const hits = column.names.map((name) => (name === undefined ? expected : wanted.includes(name)));
	return (position) => {
		for (let at = starts[position]!; at < starts[position + 1]!; at++) {
			if (hits[ids[at]!]) return expected;
		}
		return !expected;
	};
}

/** Answers a sorted copy. Series that are equal in the field keep their order. */
export function sortSeries(
	positions: readonly number[],
	{ field, direction }: SearchSort,
	{ orders }: Columns
): number[] {
	const order =
		orders[Object.hasOwn(orders, field) ? (field as keyof typeof orders) : 'popularity'];
	const sign = direction === 'asc' ? 1 : -1;
	// Plain numbers sort by far the fastest, so one holds both the order and the place until now.
	const { length } = positions;
	const keys = Float64Array.from(positions, (position, n) => sign * order[position]! * length + n);
	return Array.from(keys.sort(), (key) => positions[((key % length) + length) % length]!);
}

const thisYear = new Date().getFullYear();

/** Something to look around in when nobody asks for anything. */
export function randomDiscoverPreset(): SearchCriteria {
	const presets: SearchCriteria[] = [
		{ sort: { field: 'popularity', direction: 'asc' } },
		{ sort: { field: 'ranking', direction: 'asc' } },
		{ fromYear: thisYear - 5, toYear: thisYear },
		{ maxPrice: 10 }
	];
	return presets[Math.floor(Math.random() * presets.length)]!;
}
