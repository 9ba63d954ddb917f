import { excluding, type SearchCriteria } from '../series-index/criteria.ts';
import { FORMAT_FILTERS, NAME_FILTERS } from '../series-index/filters.ts';
import {
	ENTRY_LISTS,
	hasMaxPrice,
	SWITCHES,
	type AdvancedSearchData,
	type Availability,
	type FilterEntry
} from './search-data.ts';

const COINS_PER_EURO = 100;

/** Only what can be had in a format. */
export const inFormat = (availability: Availability): SearchCriteria =>
	availability === 'all' ? {} : { [FORMAT_FILTERS[availability]]: true };

/** No list at all where nothing was chosen: an empty one would let nothing pass. */
const namesOf = (entries: readonly FilterEntry[]) =>
	entries.length > 0 ? entries.map(({ name }) => name) : undefined;

/** What the index is asked for. The text goes to it apart. */
export function criteriaOf({ sort, filter }: AdvancedSearchData): SearchCriteria {
	const { availability, status, minPrice, maxPrice, years } = filter;
	const criteria: SearchCriteria = {
		...inFormat(availability),
		sort: { ...sort },
		selectedStatus: status.length > 0 ? [...status] : undefined,
		minPrice: Number(minPrice) / COINS_PER_EURO,
		maxPrice: hasMaxPrice(filter) ? Number(maxPrice) / COINS_PER_EURO : undefined,
		fromYear: years.startDate,
		toYear: years.endDate
	};
	for (const list of ENTRY_LISTS) {
		const { criterion } = NAME_FILTERS[list];
		criteria[criterion] = namesOf(filter[list]);
		criteria[excluding(criterion)] = namesOf(filter[`${list}Negato`]);
	}
	for (const name of SWITCHES) criteria[name] = filter[name];
	return criteria;
}
