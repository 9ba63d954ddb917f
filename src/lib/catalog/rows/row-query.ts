import type { Carousel } from '#lib/core/records.ts';

const NAME_LISTS = [
	['editor', 'editors'],
	['author', 'authors'],
	['category', 'categories'],
	['genre', 'genres'],
	['subgenre', 'subgenres'],
	['hiddenGenre', 'tags']
] as const;

export type RowSearch = Pick<Carousel, 'filters' | 'sortField' | 'sortOrder'>;

/** The address of a page that shows all that the row's search finds. */
export function buildCarouselQuery(
	base: string,
	{ filters = {}, sortField, sortOrder }: RowSearch
): string {
	const lists = NAME_LISTS.flatMap(([key, field]): [string, string[]][] => {
		const { included, excluded } = filters[field] ?? {};
		return [
			[key, namesOf(included)],
			[`${key}_not`, namesOf(excluded)]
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

const namesOf = (entries: { name: string }[] = []) => entries.map(({ name }) => name);
