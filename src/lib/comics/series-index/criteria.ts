import type { Columns, NameColumn } from './columns.ts';
import { FORMAT_FILTERS, LIMIT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from './filters.ts';

export interface SearchSort {
	/** Unknown fields sort by popularity. "startDate" sorts by the date of the last update. */
	field: 'title' | 'startDate' | 'ranking' | 'readingsPosition' | 'popularity' | (string & {});
	direction?: 'asc' | 'desc' | (string & {});
}

type Excluding<Criterion> = Criterion extends `${'selected' | 'mustHave'}${infer Names}`
	? `mustNotHave${Names}`
	: never;
type Including = (typeof NAME_FILTERS)[keyof typeof NAME_FILTERS]['criterion'];
type NameCriterion = Including | Excluding<Including> | 'selectedStatus';
type Flag = (typeof FORMAT_FILTERS)[keyof typeof FORMAT_FILTERS] | keyof typeof SWITCH_FILTERS;

/** Filters of a search. An empty list is also a filter and matches nothing. */
export interface SearchCriteria
	extends
		Partial<Record<NameCriterion, string[]>>,
		Partial<Record<Flag, boolean>>,
		Partial<Record<keyof typeof LIMIT_FILTERS, number>> {
	sort?: SearchSort;
	/** Restricts the search to these series. Without `sort`, results keep this order. */
	selectedPathName?: string[];
	/** Additional criteria that must match as well. */
	within?: SearchCriteria;
}

export const excluding = <Criterion extends Including>(criterion: Criterion) =>
	criterion.replace(/^(selected|mustHave)/, 'mustNotHave') as Excluding<Criterion>;

type Test = (position: number) => boolean;

const keysOf = <T extends object>(table: T) => Object.keys(table) as (keyof T)[];

const NAME_TESTS: [criterion: NameCriterion, field: keyof Columns['names'], expected: boolean][] = [
	...Object.values(NAME_FILTERS).flatMap(({ criterion, field }): typeof NAME_TESTS => [
		[criterion, field, true],
		[excluding(criterion), field, false]
	]),
	['selectedStatus', 'status', true]
];

/** Returns a function that tests the series at a position. The caller must handle `selectedPathName`. */
export function buildSearchFilter(criteria: SearchCriteria, columns: Columns): { filter: Test } {
	const { numbers, names } = columns;
	const tests: Test[] = [];
	if (criteria.within) tests.push(buildSearchFilter(criteria.within, columns).filter);
	const addFlag = (flags: Float64Array) => tests.push((position) => flags[position] === 1);
	addFlag(numbers.show);
	for (const format of keysOf(FORMAT_FILTERS)) {
		if (criteria[FORMAT_FILTERS[format]]) addFlag(numbers[format]);
	}
	for (const name of keysOf(SWITCH_FILTERS)) if (criteria[name]) addFlag(numbers[name]);
	for (const [criterion, field, expected] of NAME_TESTS) {
		const wanted = criteria[criterion];
		if (wanted) tests.push(createNameTest(wanted, names[field], expected));
	}
	for (const criterion of keysOf(LIMIT_FILTERS)) {
		const limit = criteria[criterion];
		const values = numbers[criterion];
		const { fits } = LIMIT_FILTERS[criterion];
		if (limit) tests.push((position) => fits(values[position]!, limit));
	}
	return { filter: (position) => tests.every((test) => test(position)) };
}

/**
 * Returns a test whether a series has at least one of the names (`expected` true) or none of them
 * (false).
 */
function createNameTest(wanted: string[], column: NameColumn, expected: boolean): Test {
	const { ids, starts } = column;
	// Series without a value pass the test in both cases.
	const hits = column.names.map((name) => (name === undefined ? expected : wanted.includes(name)));
	return (position) => {
		for (let at = starts[position]!; at < starts[position + 1]!; at++) {
			if (hits[ids[at]!]) return expected;
		}
		return !expected;
	};
}

/** Returns a sorted copy. The sort is stable. */
export function sortSeries(
	positions: readonly number[],
	{ field, direction }: SearchSort,
	{ orders }: Columns
): number[] {
	const order =
		orders[Object.hasOwn(orders, field) ? (field as keyof typeof orders) : 'popularity'];
	const sign = direction === 'asc' ? 1 : -1;
	// Combines the rank of each series and its position in one number, because typed arrays of numbers sort
	// fastest.
	const { length } = positions;
	const keys = Float64Array.from(positions, (position, n) => sign * order[position]! * length + n);
	return Array.from(keys.sort(), (key) => positions[((key % length) + length) % length]!);
}

/** Ascending, because the popularity is a rank: the most popular series has rank 1. */
export const BY_POPULARITY = { sort: { field: 'popularity', direction: 'asc' } } as const;

const thisYear = new Date().getFullYear();

/** Returns random criteria for the series suggested before the first search. */
export function randomDiscoverPreset(): SearchCriteria {
	const presets: SearchCriteria[] = [
		BY_POPULARITY,
		{ sort: { field: 'ranking', direction: 'asc' } },
		{ fromYear: thisYear - 5, toYear: thisYear },
		{ maxPrice: 10 }
	];
	return presets[Math.floor(Math.random() * presets.length)]!;
}
