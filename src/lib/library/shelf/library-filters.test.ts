import { expect, test } from 'vitest';
import type { LibraryUserData } from '#lib/core/records.ts';
import {
	noLibraryFilters,
	readLibraryFilters,
	matchesFilters,
	toRequest,
	type LibraryFilters,
	type ShelfFormat
} from './library-filters.ts';

const withFilter = (filter: Partial<LibraryFilters['filter']>, sort = noLibraryFilters().sort) => ({
	sort,
	filter: { ...noLibraryFilters().filter, ...filter }
});

test.each([
	['', withFilter({})],
	[
		'?sortBy=dateAdded&direction=desc&status=pause|drop&tab=paper',
		withFilter({ status: ['pause', 'drop'] }, { field: 'dateAdded', direction: 'desc' })
	],
	[
		'?serieTitle=A%26B&categories=Manga%7CComics&availability=owned&editorName=Casa+Lanterna',
		withFilter({
			serieTitle: 'A&B',
			categories: ['Manga', 'Comics'],
			availability: ['owned'],
			editorName: 'Casa Lanterna'
		})
	],
	[
		'?sortBy=password&direction=up&status=lost|reading&availability=|',
		withFilter({ status: ['reading'] })
	]
])('reads the filters from the query %j', (search, filters) =>
	expect(readLibraryFilters(search)).toEqual(filters)
);

test.each([
	[withFilter({}), undefined, {}],
	[withFilter({ serieTitle: 'luna' }), 'Azione', { seriesTitle: 'luna', genres: ['Azione'] }],
	// The service returns series with any of these flags, so the flags that weren't selected must be false.
	[
		withFilter({ availability: ['owned'] }),
		undefined,
		{ purchased: true, digital: false, paper: false }
	]
])('converts filters for the service: %j', (filters, genre, filter) => {
	expect(toRequest(filters, genre)).toEqual({ sort: filters.sort, filter });
});

const digital: LibraryUserData = { status: 'reading', format: ['digital'] };

test.each<[string, LibraryUserData, ShelfFormat, Partial<LibraryFilters['filter']>, boolean]>([
	['in the selected format', digital, 'digital', {}, true],
	['that is no longer in the selected format', digital, 'paper', {}, false],
	['that is no longer in the library', {}, 'all', {}, false],
	['whose new status is not selected', digital, 'all', { status: ['pause'] }, false],
	[
		'with one of two selected availabilities',
		digital,
		'all',
		{ availability: ['owned', 'digital'] },
		true
	],
	['without the selected availability', digital, 'all', { availability: ['owned'] }, false]
])('whether the filters match a series %s', (_, data, format, filter, matches) => {
	expect(matchesFilters(data, format, withFilter(filter))).toBe(matches);
});
