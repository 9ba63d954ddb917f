/*
 * Checks the arithmetic behind sorting with plain boxes instead of rendered elements. The fixtures
 * cover the two layouts that `shiftsFor` tells apart: a grid of equal cells, and a column whose
 * rows differ in height. The expected numbers follow from the fixtures' sizes and gaps, so a
 * changed fixture needs new results.
 */
import { expect, test } from 'vitest';
import { nearestPlace, openPlaces, placeBeside, reordered, shiftsFor } from './places.ts';

/** Three columns of cells with 100 × 150 px, 10 px apart. */
const grid = Array.from({ length: 7 }, (_, place) => ({
	x: (place % 3) * 110,
	y: Math.floor(place / 3) * 160,
	width: 100,
	height: 150
}));
/** Rows of different heights, 8 px apart. */
const rows = [50, 100, 50].map((height, place) => ({
	x: 0,
	y: [0, 58, 166][place]!,
	width: 300,
	height
}));
const all = [...grid.keys()];

test.each([
	['no locked items', 2, [], [0, 1, 2, 3, 4]],
	['locked items at the end', 0, [3, 4], [0, 1, 2]],
	['a locked item on each side', 2, [0, 4], [1, 2, 3]]
])('an item can’t move past locked ones: %s', (_, place, locked, places) => {
	// With 0 and 4 locked, an item at 2 finds its nearest locks there, which leaves the slice from
	// 1 up to 4.
	const flags = [0, 1, 2, 3, 4].map((one) => locked.includes(one as never));
	expect(openPlaces(place, flags)).toEqual(places);
});

test.each([
	['ArrowRight', 2, 3],
	['ArrowLeft', 0, 0],
	['ArrowDown', 1, 4],
	['ArrowDown', 5, 6],
	['ArrowUp', 6, 3],
	['ArrowUp', 1, 1],
	['Home', 4, 4]
])('in a grid, %s moves an item from position %i to %i', (key, from, to) => {
	// From 5, the only cell in a lower row is 6, although its column differs.
	expect(placeBeside(grid, from, key, all)).toBe(to);
});

test("other items shift by one cell in a grid, and by the moved item's height in a list", () => {
	expect(shiftsFor(grid, { from: 1, to: 3 }).slice(0, 5)).toEqual([
		{ x: 0, y: 0 },
		{ x: -110, y: 160 },
		{ x: -110, y: 0 },
		{ x: 220, y: -160 },
		{ x: 0, y: 0 }
	]);
	// The 100 px row goes first, so the row it passes shifts by 100 + 8 = 108.
	expect(shiftsFor(rows, { from: 1, to: 0 }).map(({ y }) => y)).toEqual([108, -58, 0]);
	expect(shiftsFor(rows, { from: 0, to: 2 }).map(({ y }) => y)).toEqual([166, -58, -58]);
});

test("a dragged item moves to the nearest position that isn't blocked by a locked item", () => {
	const point = { x: 380, y: 90 };
	expect(nearestPlace(grid, point, all)).toBe(2);
	expect(nearestPlace(grid, point, [0, 1])).toBe(1);
	expect(reordered(['a', 'b', 'c'], { from: 0, to: 2 })).toEqual(['b', 'c', 'a']);
});
