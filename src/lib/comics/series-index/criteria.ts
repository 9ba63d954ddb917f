import type { Columns, NameColumn } from './columns.ts';
import { FORMAT_FILTERS, LIMIT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from './filters.ts';

export interface SearchSort {
	/** Any other field sorts by popularity. "startDate" sorts by the last update. */
	field: 'title' | 'startDate' | 'ranking' | 'readingsPosition' | 'popularity' | (string & {});
	direction?: 'asc' | 'desc' | (string & {});
}

type Excluding<Criterion> = Criterion extends `${'selected' | 'mustHave'}${infer Names}`
	? `mustNotHave${Names}`
	: never;
type Including = (typeof NAME_FILTERS)[keyof typeof NAME_FILTERS]['criterion'];
type NameCriterion = Including | Excluding<Including> | 'selectedStatus';
type Flag = (typeof FORMAT_FILTERS)[keyof typeof FORMAT_FILTERS] | keyof typeof SWITCH_FILTERS;

/** What a search is narrowed by. A list that is set, even an empty one, filters. */
export interface SearchCriteria
	extends
		Partial<Record<NameCriterion, string[]>>,
		Partial<Record<Flag, boolean>>,
		Partial<Record<keyof typeof LIMIT_FILTERS, number>> {
	sort?: SearchSort;
	/** Only these; without a sort in this order. */
	selectedPathName?: string[];
	/** What series must fit besides. */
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

/** Tells which series fit, by their position. `selectedPathName` is left to the caller. */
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

/** By their places in a chart: the most popular series is the first. */
export const BY_POPULARITY = { sort: { field: 'popularity', direction: 'asc' } } as const;

const thisYear = new Date().getFullYear();

/** Something to look around in when nobody asks for anything. */
export function randomDiscoverPreset(): SearchCriteria {
	const presets: SearchCriteria[] = [
		BY_POPULARITY,
		{ sort: { field: 'ranking', direction: 'asc' } },
		{ fromYear: thisYear - 5, toYear: thisYear },
		{ maxPrice: 10 }
	];
	return presets[Math.floor(Math.random() * presets.length)]!;
}
