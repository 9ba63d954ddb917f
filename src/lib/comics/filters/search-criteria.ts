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

/** Criteria for series that are available in a format. */
export const inFormat = (availability: Availability): SearchCriteria =>
	availability === 'all' ? {} : { [FORMAT_FILTERS[availability]]: true };

/** Returns undefined instead of an empty list, because an empty list would exclude all series. */
const namesOf = (entries: readonly FilterEntry[]) =>
	entries.length > 0 ? entries.map(({ name }) => name) : undefined;

/** Converts the search form to criteria for the local index. The search text is passed separately. */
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
