import type { Serie } from '#lib/core/records.ts';

const countOf = (series: readonly Serie[], fits: (serie: Serie) => boolean) =>
	series.filter(fits).length;

/** Returns the number of series for each of the given genres, including 0. */
export function countGenres(series: readonly Serie[], genres: readonly string[]) {
	return genres.map((name) => {
		const wanted = name.toLowerCase();
		const count = countOf(series, (serie) =>
			serie.genres.some((genre) => genre.toLowerCase() === wanted)
		);
		return { name, count };
	});
}

/** Returns the number of series per category, highest first. */
export function countCategories(series: readonly Serie[]) {
	const names = new Set(series.flatMap(({ category }) => category ?? []));
	return [...names]
		.map((name) => ({ name, count: countOf(series, ({ category }) => category === name) }))
		.sort((one, other) => other.count - one.count);
}
