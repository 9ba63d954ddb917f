import { MISSING_LIST, type IndexedSerie } from './rows.ts';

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

type Test = (serie: IndexedSerie) => boolean;

const FLAGS = {
	mustBePaper: 'paper',
	mustBeDigital: 'digital',
	mustHaveSubscription: 'subscription'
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

export function buildSearchFilter(criteria: SearchCriteria): { filter: Test } {
	const tests: Test[] = [({ show }) => show];

	const { selectedPathName, fromYear, toYear, minPrice, maxPrice, onlyPromo } = criteria;
	if (selectedPathName) {
		const wanted = new Set(selectedPathName);
		tests.push(({ pathName }) => wanted.has(pathName));
	}
	for (const [key, field] of entriesOf(FLAGS)) {
		if (criteria[key]) tests.push((serie) => serie[field]);
	}

	type Field = (typeof INCLUDED)[keyof typeof INCLUDED];
	const addListTest = (names: string[] | undefined, field: Field, expected: boolean) => {
		if (!names) return;
		tests.push((serie) => {
			const value = serie[field];
			// Nobody filled it in, so nothing speaks against the series.
			if (!value || value === MISSING_LIST) return true;
			const found = Array.isArray(value)
				? value.some((name) => names.includes(name))
				: names.includes(value);
			return found === expected;
		});
	};
	for (const [key, field] of entriesOf(INCLUDED)) addListTest(criteria[key], field, true);
	for (const [key, field] of entriesOf(EXCLUDED)) addListTest(criteria[key], field, false);

	if (maxPrice) tests.push((serie) => (serie.maxPrice ?? 0) <= maxPrice);
	if (minPrice) tests.push((serie) => (serie.minPrice ?? 0) >= minPrice);
	if (onlyPromo) tests.push(({ promoVolumes }) => promoVolumes?.length !== 0);
	if (fromYear) tests.push(({ startYear }) => startYear >= fromYear);
	if (toYear) tests.push(({ startYear }) => startYear <= toYear);
	return { filter: (serie) => tests.every((test) => test(serie)) };
}

/** Answers a sorted copy. Series that are equal in the field keep their order. */
export function sortSeries(
	series: readonly IndexedSerie[],
	{ field, direction }: SearchSort
): IndexedSerie[] {
	const sign = direction === 'asc' ? 1 : -1;
	if (field === 'title') {
		return series.toSorted((a, b) => sign * a.title.it.localeCompare(b.title.it));
	}
	const keyOf = createKey(field);
	return series
		.map((serie) => ({ serie, key: keyOf(serie) }))
		.sort((a, b) => (a.key === b.key ? 0 : sign * (a.key - b.key)))
		.map(({ serie }) => serie);
}

function createKey(field: string): (serie: IndexedSerie) => number {
	if (field === 'startDate') return ({ lastUpdate }) => Date.parse(lastUpdate ?? '') || 0;
	const position = field === 'ranking' || field === 'readingsPosition' ? field : 'popularity';
	// Without a place it comes after the last one.
	return (serie) => serie[position] || Infinity;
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
