import type { SerieStatus } from '#lib/core/records.ts';
import type { SearchSort } from '../series-index/criteria.ts';
import { FORMAT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from '../series-index/filters.ts';

export type Availability = 'all' | keyof typeof FORMAT_FILTERS;

/** In the order in which they are offered. */
export const STATUSES: readonly SerieStatus[] = [
	'ongoing',
	'ended',
	'hiatus',
	'announced',
	'dropped',
	'not_in_italy',
	'not_available'
];

/** A category, publisher, author or tag. One that comes from an address has its name alone. */
export interface FilterEntry {
	_id?: string;
	name: string;
	profileImage?: string;
}

export type IncludeList = keyof typeof NAME_FILTERS;
export type EntryList = IncludeList | `${IncludeList}Negato`;

/** What series must have at least one of; each has a twin of what they must not have. */
export const ENTRY_LISTS = Object.keys(NAME_FILTERS) as IncludeList[];

export type FilterSwitch = keyof typeof SWITCH_FILTERS;
export const SWITCHES = Object.keys(SWITCH_FILTERS) as FilterSwitch[];

/** A price of the form stands here as it was typed: in coins, or empty. */
export type Coins = number | string;

export interface SearchFilter
	extends Record<EntryList, FilterEntry[]>, Record<FilterSwitch, boolean> {
	/** Title or author, as typed. */
	title: string;
	availability: Availability;
	status: SerieStatus[];
	/** Whether prices count; without it the limits are those that let everything pass. */
	price: boolean;
	minPrice: Coins;
	maxPrice: Coins;
	years: { startDate?: number; endDate?: number };
}

/** Everything that a search of series asks for. */
export interface AdvancedSearchData {
	sort: SearchSort;
	filter: SearchFilter;
}

/** What a page fixes for all of its searches: its users neither see nor change it. */
export type MandatoryFilters = Partial<SearchFilter>;

export const NO_LIMITS = { price: false, minPrice: 0, maxPrice: 9999 } as const;

/** The highest limit that can be set is none: some collector's editions cost more. */
export const hasMaxPrice = ({ maxPrice }: Pick<SearchFilter, 'maxPrice'>) =>
	Number(maxPrice) > 0 && Number(maxPrice) !== NO_LIMITS.maxPrice;

const nothingChosen = () =>
	Object.fromEntries([
		...ENTRY_LISTS.flatMap((list) => [
			[list, []],
			[`${list}Negato`, []]
		]),
		...SWITCHES.map((name) => [name, false])
	]) as Record<EntryList, FilterEntry[]> & Record<FilterSwitch, boolean>;

/** A search for everything, or for everything that a page may show. */
export const newSearchData = (mandatory: MandatoryFilters = {}): AdvancedSearchData =>
	structuredClone({
		sort: { field: 'title', direction: 'asc' },
		filter: {
			...nothingChosen(),
			title: '',
			availability: 'all',
			status: [],
			...NO_LIMITS,
			years: {},
			...mandatory
		}
	});
