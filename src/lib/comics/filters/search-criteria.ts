import type { SearchCriteria } from '../series-index/series-index.ts';
import { NO_LIMITS, type AdvancedSearchData, type FilterEntry } from './search-data.ts';

const COINS_PER_EURO = 100;

/** No list at all where nothing was chosen: an empty one would let nothing pass. */
const namesOf = (entries: readonly FilterEntry[]) =>
	entries.length > 0 ? entries.map(({ name }) => name) : undefined;

/** What the index is asked for. The text goes to it apart. */
export function criteriaOf({ sort, filter }: AdvancedSearchData): SearchCriteria {
	const { availability, status, minPrice, maxPrice, years } = filter;
	return {
		sort: { ...sort },
		selectedEditors: namesOf(filter.editor),
		mustNotHaveEditors: namesOf(filter.editorNegato),
		selectedAuthors: namesOf(filter.author),
		mustNotHaveAuthors: namesOf(filter.authorNegato),
		selectedCategories: namesOf(filter.categories),
		mustNotHaveCategories: namesOf(filter.categoriesNegato),
		mustHaveGenres: namesOf(filter.genres),
		mustNotHaveGenres: namesOf(filter.genresNegato),
		mustHaveSubgenres: namesOf(filter.subgenres),
		mustNotHaveSubgenres: namesOf(filter.subgenresNegato),
		mustHaveHiddenGenres: namesOf(filter.hiddenGenres),
		mustNotHaveHiddenGenres: namesOf(filter.hiddenGenresNegato),
		mustBeDigital: availability === 'digital',
		mustBePaper: availability === 'paper',
		mustHaveSubscription: availability === 'subscription',
		selectedStatus: status.length > 0 ? [...status] : undefined,
		minPrice: Number(minPrice) / COINS_PER_EURO,
		// The highest limit that can be set is none: some collector's editions cost more.
		maxPrice:
			Number(maxPrice) === NO_LIMITS.maxPrice ? undefined : Number(maxPrice) / COINS_PER_EURO,
		onlyPromo: filter.onlyPromo,
		fromYear: years.startDate,
		toYear: years.endDate
	};
}
