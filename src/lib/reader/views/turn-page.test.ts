import { expect, test } from 'vitest';
import { turnPage, type Direction } from './turn-page.ts';

const chapter = { number: 2, pages: 10 };
const place = {
	currentPage: 4,
	pageCount: 10,
	spreads: [[0], [1, 2], [3, 4], [5, 6], [7, 8], [9]],
	isPreview: false,
	hasProgress: true,
	openEnd: undefined,
	previousChapter: chapter,
	nextChapter: chapter,
	settings: { doublePage: false }
};
const double = { settings: { doublePage: true } };
const last = { currentPage: 9 };
const preview = { ...last, isPreview: true };

test.each<[string, Direction, object, unknown]>([
	['a page on', 'next', {}, { page: 5 }],
	['a page back to the first', 'back', { currentPage: 1 }, { page: 0 }],
	['a spread on', 'next', double, { page: 5 }],
	['a spread back', 'back', double, { page: 1 }],
	['back from the first page', 'back', { currentPage: 0 }, { leave: 'back' }],
	[
		'back from the very first page',
		'back',
		{ currentPage: 0, previousChapter: undefined },
		undefined
	],
	['on from the last page', 'next', last, { leave: 'next' }],
	['on from the last spread', 'next', { ...last, ...double }, { leave: 'next' }],
	[
		'on from the very last page',
		'next',
		{ ...last, nextChapter: undefined },
		{ end: 'chapterEndReached' }
	],
	[
		'past the end of the series',
		'next',
		{ ...last, nextChapter: undefined, openEnd: 'chapterEndReached' },
		undefined
	],
	['on from a preview', 'next', preview, { end: 'previewEndReached' }],
	[
		'on from a preview, new to the series',
		'next',
		{ ...preview, hasProgress: false },
		{ end: 'chapterEndGateOpen' }
	],
	[
		'on from a whole chapter, new to the series',
		'next',
		{ ...last, hasProgress: false },
		{ end: 'chapterEndGateOpen' }
	],
	[
		'past the end of a preview',
		'next',
		{ ...preview, openEnd: 'previewEndReached' },
		{ leave: 'next' }
	],
	['back from the end', 'back', { ...preview, openEnd: 'previewEndReached' }, { end: undefined }]
])('%s', (_, direction, change, expected) => {
	expect(turnPage(direction, { ...place, ...change })).toEqual(expected);
});
