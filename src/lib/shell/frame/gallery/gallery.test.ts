import { expect, test } from 'vitest';
import { rowOffset, stepTo } from './gallery-steps.ts';
import { move, WHOLE, zoom } from './zoom-view.ts';

test.each([
	[1, -1, 4, 4],
	[4, 1, 4, 1],
	[2, 1, 4, 3],
	[1, 1, 1, 1]
] as const)('from %i a step of %i among %i leads to %i', (position, step, count, next) => {
	expect(stepTo(position, step, count)).toBe(next);
});

test('the row of dots follows the current one and never leaves a gap', () => {
	const offsets = [1, 20, 40].map((position) => rowOffset(position, 40, 200));
	expect(offsets).toEqual([0, 144, 300]);
	expect(rowOffset(5, 5, 200)).toBe(0);
});

test('what lies under the fingers stays there, and no gap opens at the edges', () => {
	const area = { width: 400, height: 800 };
	const limits: [number, number] = [1, 4.5];
	const centre = { x: 200, y: 400 };
	const twice = zoom(WHOLE, 2, centre, area, limits);
	expect(twice).toEqual({ factor: 2, x: -200, y: -400 });
	expect(move(twice, { x: 1000, y: -1000 }, area)).toEqual({ factor: 2, x: 0, y: -800 });
	expect(zoom(twice, 9, centre, area, limits).factor).toBe(4.5);
	expect(zoom(twice, 0.1, { x: 0, y: 0 }, area, limits)).toEqual(WHOLE);
});
