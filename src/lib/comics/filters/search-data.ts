import type { SerieStatus } from '#lib/core/records.ts';
import type { SearchSort } from '../series-index/criteria.ts';
import { FORMAT_FILTERS, NAME_FILTERS, SWITCH_FILTERS } from '../series-index/filters.ts';

export type Availability = 'all' | keyof typeof FORMAT_FILTERS;

/** Publication statuses in display order. */
export const STATUSES: readonly SerieStatus[] = [
	'ongoing',
	'ended',
	'hiatus',
	'announced',
	'dropped',
	'not_in_italy',
	'not_available'
];

/** Category, publisher, author or tag. Entries from a URL only have a name. */
export interface FilterEntry {
	_id?: string;
	name: string;
	profileImage?: string;
}

export type IncludeList = keyof typeof NAME_FILTERS;
export type EntryList = IncludeList | `${IncludeList}Negato`;

/**
 * Filters of which a series must match at least one value. Each has a counterpart that excludes values.
 */
export const ENTRY_LISTS = Object.keys(NAME_FILTERS) as IncludeList[];

export type FilterSwitch = keyof typeof SWITCH_FILTERS;
export const SWITCHES = Object.keys(SWITCH_FILTERS) as FilterSwitch[];

/** Value of a price input: a number of coins or an empty string. */
export type Coins = number | string;

export interface SearchFilter
	extends Record<EntryList, FilterEntry[]>, Record<FilterSwitch, boolean> {
	/** Search text for titles and authors. */
	title: string;
	availability: Availability;
	status: SerieStatus[];
	/**
	 * Whether the price filter is active. Otherwise `minPrice` and `maxPrice` have values that match
	 * everything.
	 */
	price: boolean;
	minPrice: Coins;
	maxPrice: Coins;
	years: { startDate?: number; endDate?: number };
}

/** Complete state of a series search. */
export interface AdvancedSearchData {
	sort: SearchSort;
	filter: SearchFilter;
}

/** Filters that a page fixes for all its searches. Users can neither see nor change them. */
export type MandatoryFilters = Partial<SearchFilter>;

export const NO_LIMITS = { price: false, minPrice: 0, maxPrice: 9999 } as const;

/** The slider's maximum means "no limit", because some collector's editions are more expensive. */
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

/** Creates a search without filters, except those that the page fixes. */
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
