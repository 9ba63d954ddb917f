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
	const values: [string, string[]][] = [
		['sort_field', [sortField ?? '']],
		['sort_direction', [sortOrder ?? '']],
		...lists,
		['availability', filters.availability?.slice(0, 1) ?? []],
		['status', filters.status ?? []]
	];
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
		if (included.length > 0) data.filter[list] = [...included];
		if (excluded.length > 0) data.filter[`${list}Negato`] = [...excluded];
	}
	const [availability] = filters.availability ?? [];
	if (isAvailability(availability)) data.filter.availability = availability;
	if (filters.status?.length) data.filter.status = [...filters.status];
}

const FORMATS = Object.keys(FORMAT_FILTERS) as (keyof typeof FORMAT_FILTERS)[];
const isAvailability = (word?: string): word is Availability =>
	['all', ...FORMATS].includes(word ?? '');
const isStatus = (word: string): word is SerieStatus => STATUSES.includes(word as SerieStatus);

/**
 * Applies the query string of a URL to a search. Names are separated by "|"; within a name it is written
 * "%7C". Unknown parameters are ignored.
 */
export function applyAdvancedSearchQuery(data: AdvancedSearchData, search: string): void {
	const { filter, sort } = data;
	const values = readQuery(search);
	const textOf = (key: string) => decode(values.get(key)?.at(-1) ?? '');
	const valuesOf = (key: string) => {
		const words = values.get(key)?.flatMap((value) => value.split('|').map(decode)) ?? [];
		return [...new Set(words)].filter(Boolean);
	};
	const entriesOf = (key: string, before: FilterEntry[]) => {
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
	for (const format of FORMATS) {
		if (values.has(format)) filter.availability = format;
	}
	// Some apps also encode the separator when they share a URL.
	const statuses = valuesOf('status').flatMap((words) => words.split('|'));
	const known = statuses.filter(isStatus);
	if (known.length > 0) filter.status = known;
	filter.title = textOf('search') || filter.title;
}

/**
 * Splits the query string without decoding it. URLSearchParams would decode "%7C", which then couldn't be
 * told from a separator.
 */
function readQuery(search: string): Map<string, string[]> {
	const values = new Map<string, string[]>();
	for (const [, key = '', value = ''] of search.matchAll(/([^?&=]+)=([^&]+)/g)) {
		values.set(key, [...(values.get(key) ?? []), value]);
	}
	return values;
}

function decode(text: string): string {
	const spaced = text.replaceAll('+', ' ');
	try {
		return decodeURIComponent(spaced);
	} catch {
		return spaced;
	}
}
