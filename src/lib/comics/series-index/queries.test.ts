import { beforeAll, expect, test } from 'vitest';
import type { SearchCriteria } from './criteria.ts';
import { editsTo } from './edit-distance.ts';
import { INDEX_VERSION } from './index-chunks.ts';
import { SearchIndex } from './search-index.ts';
import { tokenize } from './text-index.ts';

interface Values {
	en?: string;
	jp?: string;
	digital?: unknown;
	paper?: unknown;
	status?: number;
	popularity?: number;
	ranking?: number;
	startDate?: string;
	category?: string;
	genres?: string[];
	authors?: string[];
	lastUpdate?: string;
	show?: boolean;
	shortName?: string;
	maxPrice?: number | null;
	minPrice?: number;
	promoVolumes?: number[];
}

/** Row of the index. The title is also used as path name. */
function row(title: string, values: Values = {}): unknown[] {
	const {
		en = '',
		jp = '',
		digital = true,
		paper = false,
		status = 0,
		category = 'Manga'
	} = values;
	const { popularity = 0, ranking = 0, startDate = '2020-05-01', genres = null } = values;
	const { authors = [], lastUpdate = '2024-01-01', show = true, shortName = '' } = values;
	const { maxPrice = 5, minPrice = 5, promoVolumes = null } = values;
	const first = [title, en, title, jp, 'cover.webp', paper, digital, status, popularity, ranking];
	const dates = ['2019-01-01', startDate, category, genres, [], authors, ['Onda'], lastUpdate];
	const counts = [show, 0, 3, 12, shortName, false, maxPrice, minPrice, ['Regular'], []];
	return [...first, ...dates, ...counts, false, 'volume', promoVolumes, false, '', [], 0, true];
}

const entryOf = (...rows: unknown[][]) => ({
	cursor: '0',
	hash: INDEX_VERSION,
	chunk: JSON.stringify(rows.flat())
});

async function createIndex(rows: unknown[][], pageLimit = 20) {
	const index = new SearchIndex(
		'http://content.test',
		pageLimit,
		'app',
		async () => {},
		async () => (rows.length > 0 ? [entryOf(...rows)] : [])
	);
	await index.loaded;
	return index;
}

let index: SearchIndex;

beforeAll(async () => {
	index = await createIndex([
		row('Blue Sky', { ranking: 3, popularity: 2, genres: ['Azione'], authors: ['Ada Riva'] }),
		row('Blue', { ranking: 0, popularity: 1, genres: [], paper: 1, promoVolumes: [] }),
		row('Il mare e la skyline blue', { ranking: 1, genres: ['Horror', 'Azione'], maxPrice: 9 }),
		row('Naruka', { startDate: '2015-12-31', status: 5, promoVolumes: [2], minPrice: 1 }),
		row('Perduto', { startDate: 'presto', category: 'Webcomic', digital: '', maxPrice: null }),
		row('Segreto', { show: false, paper: true }),
		row('Robot', { shortName: 'e-book', lastUpdate: '2025-01-01', category: 'Comics' })
	]);
});

const all = ['Blue Sky', 'Blue', 'Il mare e la skyline blue', 'Naruka', 'Perduto', 'Robot'];
const but = (...titles: string[]) => all.filter((title) => !titles.includes(title));

test.each<[string, SearchCriteria | undefined, string[]]>([
	// All words must match; the last one may be incomplete.
	['blue sky', {}, ['Blue Sky', 'Il mare e la skyline blue']],
	['BLUE', {}, ['Blue', 'Blue Sky', 'Il mare e la skyline blue']],
	['riva', {}, ['Blue Sky']],
	['e-bo', {}, ['Robot']],
	['narukq', {}, ['Naruka']],
	['r', {}, ['Robot', 'Blue Sky']],
	['segreto', {}, []],
	['segreto', undefined, ['Segreto']],
	['', {}, all],
	[
		'',
		undefined,
		['Blue Sky', 'Blue', 'Il mare e la skyline blue', 'Naruka', 'Perduto', 'Segreto', 'Robot']
	],
	['', { mustBePaper: true }, ['Blue']],
	['', { mustBeDigital: true }, but('Perduto')],
	// Series without a value pass any filter, but an empty list of wanted values matches nothing else.
	['', { mustHaveGenres: ['Horror'] }, but('Blue Sky', 'Blue')],
	['', { mustHaveGenres: [] }, ['Naruka', 'Perduto', 'Robot']],
	['', { mustNotHaveGenres: ['Horror'] }, but('Il mare e la skyline blue')],
	['', { onlyPromo: true }, but('Blue')],
	['', { selectedCategories: ['Comic', 'Comics'] }, ['Robot']],
	['', { mustNotHaveCategories: ['Manga'] }, ['Perduto', 'Robot']],
	['', { selectedStatus: ['ended'] }, ['Naruka']],
	['', { fromYear: 2016 }, but('Naruka', 'Perduto')],
	['', { toYear: 2015 }, ['Naruka']],
	['', { fromYear: 0, maxPrice: 0 }, all],
	['', { maxPrice: 4 }, ['Perduto']],
	['', { minPrice: 5 }, but('Naruka')],
	['', { selectedPathName: ['Robot', 'none', 'Blue', 'Segreto', 'Robot'] }, ['Robot', 'Blue']],
	['blue', { selectedPathName: ['Robot', 'Blue Sky', 'Blue'] }, ['Blue Sky', 'Blue']],
	['', { mustHaveGenres: ['Azione'], within: { selectedCategories: ['Comics'] } }, ['Robot']]
])('finds "%s" with %o', (query, criteria, expected) => {
	expect(
		index
			.find(query, criteria)
			.slice()
			.map(({ pathName }) => pathName)
	).toEqual(expected);
});

const ranked = ['Blue Sky', 'Blue', 'Il mare e la skyline blue'];

test.each([
	['ranking', 'asc', ['Il mare e la skyline blue', 'Blue Sky', 'Blue']],
	['ranking', 'desc', ['Blue', 'Blue Sky', 'Il mare e la skyline blue']],
	['anything', 'asc', ['Blue', 'Blue Sky', 'Il mare e la skyline blue']],
	['title', 'asc', ['Blue', 'Blue Sky', 'Il mare e la skyline blue']],
	['title', '', ['Il mare e la skyline blue', 'Blue Sky', 'Blue']]
])('sorts by %s %s', (field, direction, expected) => {
	const sort = { field, direction };
	const titles = (criteria: SearchCriteria) =>
		index
			.find('', criteria)
			.slice()
			.map(({ title }) => title.it);
	expect(titles({ sort, selectedPathName: ranked })).toEqual(expected);
	expect(titles({ sort }).filter((title) => ranked.includes(title))).toEqual(expected);
});

test.each([
	['popularity', ['Luna park', 'Luna', 'La luna rossa', 'Il re e la luna', 'Mare', 'Lana']],
	['title', ['Il re e la luna', 'La luna rossa', 'Luna', 'Luna park', 'Mare', 'Lana']]
])('exact matches come before fuzzy ones when sorting by %s', async (field, expected) => {
	const own = await createIndex([
		row('Lana', { popularity: 1 }),
		row('Mare', { popularity: 2, authors: ['Ada Luna'] }),
		row('La luna rossa', { popularity: 3 }),
		row('Il re e la luna', { popularity: 4 }),
		row('Luna park', { popularity: 5 }),
		row('Luna', { popularity: 6 })
	]);
	const found = own.find('luna', { sort: { field, direction: 'asc' } }).slice();
	expect(found.map(({ pathName }) => pathName)).toEqual(expected);
});

test('sorts by update and moves changed series', async () => {
	const sort = { field: 'startDate', direction: 'desc' };
	const rows = [row('Vecchio'), row('Nuovo', { lastUpdate: '2024-06-01' })];
	const first = (index: SearchIndex) => index.find('', { sort }).slice(0, 1)[0];
	expect(first(await createIndex(rows))?.pathName).toBe('Nuovo');
	const own = await createIndex([...rows, row('Vecchio', { en: 'Old', lastUpdate: '2024-07-01' })]);
	expect(first(own)?.titleFull).toBe('Old Vecchio');
	expect(own.find('old')).toHaveLength(1);
	expect(own.textIndex.size).toBe(2);
});

test('removes duplicate names', async () => {
	const twice = { genres: ['Horror', 'Azione', 'Horror'], authors: ['Ada', 'Ada'] };
	const own = await createIndex([row('Luna', twice)]);
	expect(own.get('Luna')).toMatchObject({ genres: ['Horror', 'Azione'], authors: ['Ada'] });
});

test('paginates forwards and backwards, independently of lookups', async () => {
	const own = await createIndex(Array.from({ length: 45 }, (_, n) => row(`Serie ${n + 1}`)));
	const ends = (page?: { pathName: string }[]) => [page?.[0]?.pathName, page?.at(-1)?.pathName];
	const { page, totalPages, totalItems } = own.search();
	expect([...ends(page), totalPages, totalItems]).toEqual(['Serie 1', 'Serie 20', 3, 45]);
	expect(ends(own.getNextPage())).toEqual(['Serie 21', 'Serie 40']);
	expect(own.get('Serie 3')?.title.it).toBe('Serie 3');
	own.find('serie 12');
	expect(ends(own.getNextPage())).toEqual(['Serie 41', 'Serie 45']);
	expect(ends(own.getNextPage())).toEqual(['Serie 41', 'Serie 45']);
	expect(ends(own.getPrevPage())).toEqual(['Serie 21', 'Serie 40']);
	expect(ends(own.getPrevPage())).toEqual(['Serie 1', 'Serie 20']);
	expect(ends(own.getPrevPage())).toEqual(['Serie 1', 'Serie 20']);
	own.search('nothing at all');
	expect(own.getNextPage()).toBeUndefined();
	const none = await createIndex([]);
	expect(() => none.search()).toThrow('fetchData first!');
});

test.each([
	['Vol.2: «L’e-book», a 3$', ['vol', 'book', '3$', 'e-book', 'vol.2']],
	['Blue blue BLUE', ['blue']],
	['Perché la Città?', ['perche', 'la', 'citta']],
	['é ǎ', []]
])('splits "%s" into search words', (text, words) => expect([...tokenize(text)]).toEqual(words));

test.each([
	['naruka', 'naruka', 0],
	['naruka', 'nruka', 1],
	['naruka', 'narkua', 2],
	['sitting', 'kitten', 3],
	['x'.repeat(32), 'x'.repeat(30) + 'yy', 2]
])('calculates the edit distance from "%s" to "%s"', (from, to, edits) =>
	expect(editsTo(from)(to)).toBe(edits)
);
