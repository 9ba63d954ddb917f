/*
 * Runs `turnPage` on one shared starting position, with each case overriding only the fields it is
 * about. The expected values cover the kinds of result: a page, a panel to open or close, a
 * chapter to leave for, and undefined where there is nowhere to go.
 */
import { expect, test } from 'vitest';
import { turnPage, type Direction } from './turn-page.ts';

const chapter = { number: 2, pages: 10 };
/**
 * Page 4 is the second page of the spread [3, 4], so the double page cases show that a turn moves
 * by whole spreads and lands on the first page of one: 5 forward, 1 back.
 */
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
/**
 * Pages count from 0, so 9 is the last of 10, and it also fills the last spread alone.
 */
const last = { currentPage: 9 };
const preview = { ...last, isPreview: true };

test.each<[string, Direction, object, unknown]>([
	['to the next page', 'next', {}, { page: 5 }],
	['back to the first page', 'back', { currentPage: 1 }, { page: 0 }],
	['to the next spread', 'next', double, { page: 5 }],
	['to the previous spread', 'back', double, { page: 1 }],
	['back from the first page of a chapter', 'back', { currentPage: 0 }, { leave: 'back' }],
	[
		'back from the first page of the series',
		'back',
		{ currentPage: 0, previousChapter: undefined },
		undefined
	],
	['forward from the last page of a chapter', 'next', last, { leave: 'next' }],
	['forward from the last spread of a chapter', 'next', { ...last, ...double }, { leave: 'next' }],
	[
		'forward from the last page of the series',
		'next',
		{ ...last, nextChapter: undefined },
		{ end: 'chapterEndReached' }
	],
	[
		'forward from the panel at the end of the series',
		'next',
		{ ...last, nextChapter: undefined, openEnd: 'chapterEndReached' },
		undefined
	],
	['forward from the last page of a preview', 'next', preview, { end: 'previewEndReached' }],
	[
		'forward from the last page of a preview of a series outside the library',
		'next',
		{ ...preview, hasProgress: false },
		{ end: 'chapterEndGateOpen' }
	],
	[
		'forward from the last page of a chapter of a series outside the library',
		'next',
		{ ...last, hasProgress: false },
		{ end: 'chapterEndGateOpen' }
	],
	[
		'forward from the panel at the end of a preview',
		'next',
		{ ...preview, openEnd: 'previewEndReached' },
		{ leave: 'next' }
	],
	[
		'back from the panel at the end of a preview',
		'back',
		{ ...preview, openEnd: 'previewEndReached' },
		{ end: undefined }
	]
])('turning %s', (_, direction, change, expected) => {
	// The change is spread last, so an explicit undefined removes a chapter from the shared
	// position.
	expect(turnPage(direction, { ...place, ...change })).toEqual(expected);
});
