/*
 * Carries the filters and sort order of a catalogue row into a series search, either directly or
 * through the query string of a URL. `NAME_FILTERS` connects the forms: for each list it has the
 * key in the row and the parameter in the URL. Both functions that fill a search change it in
 * place and keep the present value where the source has no usable one. Entries that went through a
 * URL have only their name left.
 */
import type { Carousel, SerieStatus } from '#lib/core/records.ts';
import { FORMAT_FILTERS, NAME_FILTERS } from '../series-index/filters.ts';
import {
	ENTRY_LISTS,
	STATUSES,
	type AdvancedSearchData,
	type Availability,
	type FilterEntry,
	type IncludeList
} from './search-data.ts';

export type RowSearch = Pick<Carousel, 'filters' | 'sortField' | 'sortOrder'>;

/** Returns the URL of a search page with the filters of a catalogue row. */
export function buildCarouselQuery(
	base: string,
	{ filters = {}, sortField, sortOrder }: RowSearch
): string {
	const lists = ENTRY_LISTS.flatMap((list): [string, string[]][] => {
		const { address } = NAME_FILTERS[list];
		const { included, excluded } = entriesOfRow(filters, list);
		return [
			[address, namesOf(included)],
			[`${address}_not`, namesOf(excluded)]
		];
	});
	// The order here is the order in the URL. A search holds a single format, so only the row's
	// first one is passed on.
	const values: [string, string[]][] = [
		['sort_field', [sortField ?? '']],
		['sort_direction', [sortOrder ?? '']],
		...lists,
		['availability', filters.availability?.slice(0, 1) ?? []],
		['status', filters.status ?? []]
	];
	// Words are encoded before they are joined, so the separator itself stays a plain `|`. Empty
	// values are dropped with their key.
	const query = values
		.map(([key, words]) => [key, words.map(encodeURIComponent).join('|')])
		.filter(([, value]) => value)
		.map((pair) => pair.join('='))
		.join('&');
	return query ? `${base}?${query}` : base;
}

type RowEntries = Partial<Record<'included' | 'excluded', FilterEntry[]>>;

const entriesOfRow = (filters: object, list: IncludeList): RowEntries =>
	(filters as Record<string, RowEntries>)[NAME_FILTERS[list].service] ?? {};

const namesOf = (entries: { name: string }[] = []) => entries.map(({ name }) => name);

/** Applies the filters of a catalogue row to a search. Filters that the row doesn't contain are kept. */
export function applyRowFilters(data: AdvancedSearchData, search: RowSearch): void {
	const { filters = {}, sortField, sortOrder } = search;
	if (sortField) data.sort.field = sortField;
	if (sortOrder) data.sort.direction = sortOrder;
	for (const list of ENTRY_LISTS) {
		const { included = [], excluded = [] } = entriesOfRow(filters, list);
		// Copies the list, so that replacing or adding entries in the search doesn't change the
		// row's record.
		if (included.length > 0) data.filter[list] = [...included];
		if (excluded.length > 0) data.filter[`${list}Negato`] = [...excluded];
	}
	// Takes the first format only, as the URL does, so that both ways lead to the same search.
	const [availability] = filters.availability ?? [];
	if (isAvailability(availability)) data.filter.availability = availability;
	if (filters.status?.length) data.filter.status = [...filters.status];
}

const FORMATS = Object.keys(FORMAT_FILTERS) as (keyof typeof FORMAT_FILTERS)[];
const isAvailability = (word?: string): word is Availability =>
	['all', ...FORMATS].includes(word ?? '');
const isStatus = (word: string): word is SerieStatus => STATUSES.includes(word as SerieStatus);

/** Applies the query string of a URL to a search. Unknown parameters are ignored. */
export function applyAdvancedSearchQuery(data: AdvancedSearchData, search: string): void {
	const { filter, sort } = data;
	const query = new URLSearchParams(search);
	// The last occurrence of a repeated parameter wins. Lists use `valuesOf` instead, which
	// combines all occurrences.
	const textOf = (key: string) => query.getAll(key).at(-1) ?? '';
	const valuesOf = (key: string) => {
		// `genre=A|B&genre=B|` gives A and B: duplicates and empty parts are dropped, and the
		// order of first appearance is kept.
		const words = query.getAll(key).flatMap((value) => value.split('|'));
		return [...new Set(words)].filter(Boolean);
	};
	const entriesOf = (key: string, before: FilterEntry[]) => {
		// A parameter without any names, such as `genre=|`, doesn't clear the list.
		const names = valuesOf(key);
		return names.length > 0 ? names.map((name) => ({ name })) : before;
	};

	sort.field = textOf('sort_field') || sort.field;
	const direction = textOf('sort_direction');
	if (direction === 'asc' || direction === 'desc') sort.direction = direction;

	for (const list of ENTRY_LISTS) {
		const { address } = NAME_FILTERS[list];
		filter[list] = entriesOf(address, filter[list]);
		filter[`${list}Negato`] = entriesOf(`${address}_not`, filter[`${list}Negato`]);
	}

	const availability = textOf('availability');
	if (isAvailability(availability)) filter.availability = availability;
	// Must run after `availability`, because a format's own parameter takes precedence:
	// `subscription=1&availability=paper` selects "subscription". Any value that isn't empty will
	// do.
	for (const format of FORMATS) {
		if (textOf(format)) filter.availability = format;
	}
	// Unknown statuses are dropped first, so a parameter with nothing else keeps the present
	// selection.
	const statuses = valuesOf('status').filter(isStatus);
	if (statuses.length > 0) filter.status = statuses;
	filter.title = textOf('search') || filter.title;
}
