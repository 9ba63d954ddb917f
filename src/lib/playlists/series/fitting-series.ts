import { containsText } from '#lib/core/helpers.ts';
import type { Serie, Title } from '#lib/core/records.ts';
import type { TagFilters } from './CategoryGenreFilterPopup.svelte';

/**
 * Filters the series of a playlist and keeps their order. `languages` are the title languages to search.
 */
export function fittingSeries(
	series: readonly Serie[],
	text: string,
	{ categories, genres }: TagFilters,
	languages: readonly (keyof Title)[]
): readonly Serie[] {
	return series.filter(
		(serie) =>
			languages.some((language) => containsText(serie.title[language] ?? '', text)) &&
			(categories.length === 0 || categories.includes(serie.category ?? '')) &&
			(genres.length === 0 || serie.genres.some((name) => genres.includes(name)))
	);
}
