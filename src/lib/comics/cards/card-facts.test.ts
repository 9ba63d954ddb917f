import { expect, test } from 'vitest';
import { routes } from '#lib/core/routes.ts';
import { readingPosition } from '#lib/core/series.ts';
import { averageOf } from '#lib/platform/image-colors.ts';
import type { CardSerie } from './card-context.ts';
import { coverFact, genresOf, isCropped, serieBadge, titleOf } from './card-facts.ts';
import { collectionsList } from './collections-list.ts';
import { volumeBadge, volumeVeil, type CoverVolume } from './volume-facts.ts';

const NOW = Date.parse('2026-03-20T12:00:00Z');
const serie = (fields: Partial<CardSerie>): CardSerie => ({
	pathName: 'a',
	title: { it: 'A' },
	coverImage: '',
	loadMode: 'volume',
	...fields
});

test.each([
	['promo', { promoVolumes: [1], preorderDv: true, newVolumes: [2] }],
	['preorder', { promoVolumes: [], preorderDv: true, newVolumes: [2] }],
	['newVolume', { newVolumes: [2], createdAt: '2026-03-19T00:00:00Z' }],
	['newChapter', { newVolumes: [9999], loadMode: 'chapter' }],
	['novelty', { newVolumes: [], createdAt: '2026-03-07T00:00:00Z' }],
	[undefined, { createdAt: '2026-03-05T00:00:00Z' }]
] as const)('series badge %s for %o', (badge, fields) => {
	expect(serieBadge(serie(fields as Partial<CardSerie>), NOW)).toBe(badge);
});

test.each([
	['chapters', { loadMode: 'chapter', userData: {} }, true],
	['user', { loadMode: 'chapter', userData: { vote: 4 } }, true],
	['chapters', { loadMode: 'chapter', userData: { vote: 4 } }, false],
	['formats', {}, true]
] as const)('the cover’s footer shows %s for %o', (fact, fields, showUserStats) => {
	expect(coverFact(serie(fields), showUserStats)).toBe(fact);
});

test('titles and tags use the available values', () => {
	expect(titleOf({ it: '', jp: '火', en: 'Fire' })).toBe('火');
	expect(titleOf({})).toBe('---');
	const tagged = serie({ genres: ['Azione'], subgenres: ['Ninja', 'Scuola'] });
	expect(genresOf(tagged, false)).toBe('Azione');
	expect(genresOf(tagged, true)).toBe('Azione - Ninja');
	expect(genresOf(serie({}), true)).toBe('');
});

test.each([
	[{ publisher: { name: 'Mirovale' } }, 'object-fill', true],
	[{ editors: ['Mirovale'] }, 'object-fill', false],
	[{ loadMode: 'chapter' }, 'object-fill', true],
	[{}, 'object-cover', true]
] as const)('crops the cover of %o with %s: %s', (fields, style, cut) => {
	expect(isCropped(serie(fields as Partial<CardSerie>), style)).toBe(cut);
});

const at = (chapter: number, page: number) => ({ volume: 1, chapter, page });

test.each([
	[{ lastRead: at(2, 5), progress: at(9, 1) }, '/serie/a/1/2/5/reader'],
	[{ lastRead: at(2, 0), progress: at(9, 1) }, '/serie/a/1/9/1/reader'],
	[{ progress: at(9, 0) }, '/serie/a/1/1/1/reader'],
	[undefined, '/serie/a/1/1/1/reader']
])('continues reading from %o at %s', (userData, path) => {
	expect(routes.reader('a', readingPosition(userData))).toBe(path);
});

const volume = (fields: Partial<CoverVolume>): CoverVolume => ({
	number: 1,
	price: { price: 5 },
	purchasable: true,
	chapters: [{}],
	...fields
});
const sale = { price: { price: 5, salePrice: 3 } };
const preorder = { preorder: true, releaseDate: '2026-04-01' };
const FREE = [{ free: true }, { free: true }];
const PREVIEW = [{ free: true, limited: true }, {}];

test.each([
	['preorder', { ...preorder, ...sale }, true],
	['promo', { ...preorder, ...sale, purchasable: false }, false],
	['newVolume', { chapters: FREE }, true],
	['free', { chapters: FREE, ...sale }, false],
	['promo', sale, false],
	[undefined, { chapters: [] }, false],
	[undefined, { chapters: [1, 2] }, false]
])('volume badge %s for %o', (badge, fields, isNewVolume) => {
	expect(volumeBadge(volume(fields), { isNewVolume }, NOW)).toBe(badge);
});

test.each([
	['preview', { chapters: PREVIEW }, {}],
	[undefined, { chapters: PREVIEW }, { isSubscribed: true }],
	['lock', { chapters: PREVIEW, purchasable: false }, {}],
	['lock', {}, {}],
	[undefined, {}, { isOwned: true }],
	[undefined, { chapters: FREE }, {}]
])('volume overlay %s for %o and %o', (veil, fields, user) => {
	expect(volumeVeil(volume(fields), user)).toBe(veil);
});

test('calculates the average colour', () => {
	const pixels = [9, 20, 30, 255, 200, 200, 200, 255, 10, 20, 30, 255];
	expect(averageOf(pixels, 2)).toBe('#0a141e');
});

test('every collection has a page of its own', () => {
	expect(new Set(collectionsList.map(({ kind }) => kind)).size).toBe(9);
});
