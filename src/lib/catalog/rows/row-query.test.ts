import { expect, test } from 'vitest';
import { buildCarouselQuery, type RowSearch } from './row-query.ts';

const names = (...list: string[]) => list.map((name) => ({ name }));
const list = (included: string[], excluded: string[] = []) => ({
	included: names(...included),
	excluded: names(...excluded)
});

test.each<[string, RowSearch, string]>([
	['nothing', {}, ''],
	['empty lists', { filters: { editors: list([]), availability: [], status: [] } }, ''],
	['an exclusion alone', { filters: { editors: list([], ['Tuonoblu']) } }, '?editor_not=Tuonoblu'],
	[
		'the first availability only',
		{ filters: { availability: ['paper', 'digital'] } },
		'?availability=paper'
	],
	[
		'everything, in one order whatever the order of the fields',
		{
			filters: {
				status: ['ongoing', 'hiatus'],
				tags: list(['mare'], ['neve']),
				subgenres: list(['a']),
				categories: list(['Manga', 'Manhwa']),
				authors: list(['Ada'])
			},
			sortOrder: 'desc',
			sortField: 'popularity'
		},
		'?sort_field=popularity&sort_direction=desc&author=Ada&category=Manga|Manhwa&subgenre=a' +
			'&hiddenGenre=mare&hiddenGenre_not=neve&status=ongoing|hiatus'
	]
])('%s', (_, row, query) => {
	expect(buildCarouselQuery('/catalog/ranking', row)).toBe(`/catalog/ranking${query}`);
});

test('the pages read back names that hold separators', () => {
	const search = { filters: { genres: list(['Azione & Avventura', 'C#+1=2', 'Perché no?']) } };
	const { searchParams } = new URL(buildCarouselQuery('/advanced-search', search), 'http://app');
	expect(searchParams.get('genre')?.split('|')).toEqual([
		'Azione & Avventura',
		'C#+1=2',
		'Perché no?'
	]);
});
