/*
 * Checks that the scroll position survives changing page heights. The table cases take an anchor
 * from the column before the change, feed it into the column after it, and compare where the
 * middle of the screen ends up.
 */
import { expect, test } from 'vitest';
import { columnOf, pageAt, placeAt, scrollFor, startOf } from './strip-place.ts';

const SCREEN = 800;

test('returns the page in the middle of the screen', () => {
	const column = columnOf([500, 300, 400], 0);
	// Lines above the first page or below the last one fall to the nearest page.
	expect([-50, 0, 499, 501, 900, 5000].map((line) => pageAt(column, line))).toEqual([
		0, 0, 0, 1, 2, 2
	]);
});

const soon = undefined;

test.each([
	['the current page grows with the screen', [1000, 1000, 1000], 1250, [2000, 2000, 2000], 2500],
	[
		'a loaded page above is higher than estimated',
		[soon, 1000, 1000],
		1250,
		[1700, 1000, 1000],
		1950
	],
	// Page 2 is visible while page 1 above it is still loading.
	[
		'the page in the middle of the screen is loaded',
		[soon, soon, 1000],
		1700,
		[1000, 1600, 1000],
		2300
	],
	[
		'none of the visible pages was loaded before',
		[soon, soon, soon],
		1700,
		[1000, 2000, 1000],
		2400
	]
])('keeps the position when %s', (_, before, line, after, expected) => {
	const place = placeAt(columnOf(before, 1000), line, SCREEN);
	// `scrollFor` gives the top edge of the screen, so half a screen is added to compare middles.
	expect(scrollFor(columnOf(after, 0), place, SCREEN) + SCREEN / 2).toBe(expected);
});

test('aligns a requested page at the top while others change their height', () => {
	expect(scrollFor(columnOf([300, 700, 100], 0), startOf(2), SCREEN)).toBe(1000);
});
