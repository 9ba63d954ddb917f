import { expect, test } from 'vitest';
import {
	applyAdvancedSearchQuery,
	applyRowFilters,
	buildCarouselQuery,
	type RowSearch
} from './search-address.ts';
import { newSearchData } from './search-data.ts';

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

test.each<[string, string, object]>([
	[
		'names',
		'?genre=C%23%2B1|L%27%C3%A8+%22ok%22&genre=A%7CB',
		{ genres: names('C#+1', `L'è "ok"`, 'A|B') }
	],
	['a name that is no code', '?author=100%', { author: names('100%') }],
	['statuses', '?status=ongoing%7Cended|gone', { status: ['ongoing', 'ended'] }],
	['the last format', '?subscription=1&availability=paper', { availability: 'subscription' }],
	['nothing that it doesn’t know', '?availability=cloud&status=x&genre=|&&=&editor=', {}],
	['a text', '?search=uno|due%20%26', { title: 'uno|due &' }]
])('parses %s', (_, query, expected) => {
	const data = newSearchData();
	applyAdvancedSearchQuery(data, query);
	expect(data).toEqual({ ...newSearchData(), filter: { ...newSearchData().filter, ...expected } });
});

test('a row’s search is the same with its URL', () => {
	const search: RowSearch = {
		filters: { genres: list(['Azione & Avventura'], ['Perché no?|']), status: ['ended'] },
		sortField: 'ranking',
		sortOrder: 'desc'
	};
	const byAddress = newSearchData();
	const inPlace = newSearchData();
	applyAdvancedSearchQuery(
		byAddress,
		new URL(buildCarouselQuery('/x', search), 'http://app').search
	);
	applyRowFilters(inPlace, search);
	expect(byAddress).toEqual(inPlace);
	expect(byAddress.filter.genresNegato).toEqual(names('Perché no?|'));
});
