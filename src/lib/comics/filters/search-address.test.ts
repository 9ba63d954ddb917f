/*
 * Checks the way from a catalogue row to a URL and from a URL to a search, and that this detour
 * gives the same search as applying the row directly.
 */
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

// Each case has a name, a row and the expected query string. The last row names its status first
// but expects it at the end, because the order comes from the builder and not from the row.
test.each<[string, RowSearch, string]>([
	['no filters', {}, ''],
	['empty filter lists', { filters: { editors: list([]), availability: [], status: [] } }, ''],
	[
		'an excluded publisher only',
		{ filters: { editors: list([], ['Tuonoblu']) } },
		'?editor_not=Tuonoblu'
	],
	[
		'two formats, of which only the first is used',
		{ filters: { availability: ['paper', 'digital'] } },
		'?availability=paper'
	],
	[
		'many filters, in a fixed order',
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
])('builds the URL of a row with %s', (_, row, query) => {
	expect(buildCarouselQuery('/catalog/ranking', row)).toBe(`/catalog/ranking${query}`);
});

// The third value holds only the fields that differ from a new search. Percent escapes are decoded
// before names are split, so `A%7CB` gives two names, while the search text keeps its `|`.
test.each<[string, string, object]>([
	[
		'encoded names and separators',
		'?genre=C%23%2B1|L%27%C3%A8+%22ok%22&genre=A%7CB',
		{ genres: names('C#+1', `L'è "ok"`, 'A', 'B') }
	],
	['an invalid percent escape', '?author=100%', { author: names('100%') }],
	['known and unknown statuses', '?status=ongoing%7Cended|gone', { status: ['ongoing', 'ended'] }],
	[
		'conflicting format parameters',
		'?subscription=1&availability=paper',
		{ availability: 'subscription' }
	],
	['unknown values only', '?availability=cloud&status=x&genre=|&&=&editor=', {}],
	['a search text', '?search=uno|due%20%26', { title: 'uno|due &' }]
])('parses a query string with %s', (_, query, expected) => {
	const data = newSearchData();
	applyAdvancedSearchQuery(data, query);
	// Comparing the whole search also proves that ignored parameters leave the other fields and
	// the sort order untouched.
	expect(data).toEqual({ ...newSearchData(), filter: { ...newSearchData().filter, ...expected } });
});

test('a row’s search is the same with its URL', () => {
	// The names contain a space, "&", "é" and "?", which would break the query string if they
	// weren't encoded.
	const search: RowSearch = {
		filters: { genres: list(['Azione & Avventura'], ['Perché no?']), status: ['ended'] },
		sortField: 'ranking',
		sortOrder: 'desc'
	};
	const byAddress = newSearchData();
	const inPlace = newSearchData();
	// `URL` needs a host to parse the path; only the query string is used.
	applyAdvancedSearchQuery(
		byAddress,
		new URL(buildCarouselQuery('/x', search), 'http://app').search
	);
	applyRowFilters(inPlace, search);
	expect(byAddress).toEqual(inPlace);
	// Without this check, the test would also pass if both ways ignored excluded genres.
	expect(byAddress.filter.genresNegato).toEqual(names('Perché no?'));
});
