import type { Carousel } from '#lib/core/records.ts';
import type { SearchCriteria } from '#lib/comics/series-index/series-index.ts';

/** What a ranking row looks for in the index. */
export function rankingCriteria({ filters = {}, sortField, sortOrder }: Carousel): SearchCriteria {
	const { editors, categories, tags, availability = [] } = filters;
	const format = availability[0] ?? 'digital';
	return {
		selectedEditors: namesOf(editors?.included),
		mustNotHaveEditors: namesOf(editors?.excluded),
		selectedCategories: namesOf(categories?.included),
		mustNotHaveCategories: namesOf(categories?.excluded),
		mustHaveHiddenGenres: namesOf(tags?.included),
		mustNotHaveHiddenGenres: namesOf(tags?.excluded),
		mustBeDigital: format === 'digital',
		mustBePaper: format === 'paper',
		mustHaveSubscription: format === 'subscription',
		sort: { field: sortField || 'title', direction: sortOrder || 'asc' }
	};
}

/** An empty list would find nothing; without one the criterion doesn't count. */
const namesOf = (entries: { name: string }[] = []) =>
	entries.length > 0 ? entries.map(({ name }) => name) : undefined;
