import { expect, test } from 'vitest';
import type { LibraryUserData } from '#lib/core/records.ts';
import {
	noLibraryFilters,
	readLibraryFilters,
	staysListed,
	toRequest,
	type LibraryFilters,
	type ShelfFormat
} from './library-filters.ts';

const asked = (filter: Partial<LibraryFilters['filter']>, sort = noLibraryFilters().sort) => ({
	sort,
	filter: { ...noLibraryFilters().filter, ...filter }
});

test.each([
	['', asked({})],
	[
		'?sortBy=dateAdded&direction=desc&status=pause|drop&tab=paper',
		asked({ status: ['pause', 'drop'] }, { field: 'dateAdded', direction: 'desc' })
	],
	[
		'?serieTitle=A%26B&categories=Manga%7CComics&availability=owned&editorName=Casa+Lanterna',
		asked({
			serieTitle: 'A&B',
			categories: ['Manga', 'Comics'],
			availability: ['owned'],
			editorName: 'Casa Lanterna'
		})
	],
	[
		'?sortBy=password&direction=up&status=lost|reading&availability=|',
		asked({ status: ['reading'] })
	]
])('the address %j', (search, filters) => expect(readLibraryFilters(search)).toEqual(filters));

test.each([
	[asked({}), undefined, {}],
	[asked({ serieTitle: 'luna' }), 'Azione', { seriesTitle: 'luna', genres: ['Azione'] }],
	// Of the marks any one is enough, and the others must not be asked for.
	[asked({ availability: ['owned'] }), undefined, { purchased: true, digital: false, paper: false }]
])('what the service is asked for: %j', (filters, genre, filter) => {
	expect(toRequest(filters, genre)).toEqual({ sort: filters.sort, filter });
});

const digital: LibraryUserData = { status: 'reading', format: ['digital'] };

test.each<[string, LibraryUserData, ShelfFormat, Partial<LibraryFilters['filter']>, boolean]>([
	['in its format', digital, 'digital', {}, true],
	['taken out of a format', digital, 'paper', {}, false],
	['no longer in the library', {}, 'all', {}, false],
	['given a status that was not asked for', digital, 'all', { status: ['pause'] }, false],
	['that has one of two marks', digital, 'all', { availability: ['owned', 'digital'] }, true],
	['without the mark', digital, 'all', { availability: ['owned'] }, false]
])('a series %s', (_, data, format, filter, stays) => {
	expect(staysListed(data, format, asked(filter))).toBe(stays);
});
