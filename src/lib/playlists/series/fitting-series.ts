import { holdsText } from '#lib/core/helpers.ts';
import type { Serie, Title } from '#lib/core/records.ts';
import type { TagFilters } from './CategoryGenreFilterPopup.svelte';

/** Those of a playlist that fit, in its order. `languages` says which titles the text is looked for in. */
export function fittingSeries(
	series: readonly Serie[],
	text: string,
	{ categories, genres }: TagFilters,
	languages: readonly (keyof Title)[]
): readonly Serie[] {
	return series.filter(
		(serie) =>
			languages.some((language) => holdsText(serie.title[language] ?? '', text)) &&
			(categories.length === 0 || categories.includes(serie.category ?? '')) &&
			(genres.length === 0 || serie.genres.some((name) => genres.includes(name)))
	);
}
