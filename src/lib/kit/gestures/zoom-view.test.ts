import { expect, test } from 'vitest';
import { edges, move, WHOLE, zoom } from './zoom-view.ts';

test('what lies under the fingers stays there, and no gap opens at the edges', () => {
	const area = { width: 400, height: 800 };
	const limits: [number, number] = [1, 4.5];
	const centre = { x: 200, y: 400 };
	const twice = zoom(WHOLE, 2, centre, area, limits);
	expect(twice).toEqual({ factor: 2, x: -200, y: -400 });
	expect(move(twice, { x: 1000, y: -1000 }, area)).toEqual({ factor: 2, x: 0, y: -800 });
	expect(zoom(twice, 9, centre, area, limits).factor).toBe(4.5);
	expect(zoom(twice, 0.1, { x: 0, y: 0 }, area, limits)).toEqual(WHOLE);
	expect(edges(twice, area)).toEqual({ left: false, right: false });
	expect(edges(move(twice, { x: 190, y: 0 }, area), area)).toEqual({ left: true, right: false });
});

test('the empty room around a picture stays out of sight', () => {
	const area = { width: 400, height: 800, picture: { width: 400, height: 600 } };
	const move2 = (factor: number, by: number) =>
		move({ factor, x: 0, y: 0 }, { x: by, y: by }, area);
	expect(move2(2, 9999)).toEqual({ factor: 2, x: 0, y: -200 });
	expect(move2(2, -9999)).toEqual({ factor: 2, x: -400, y: -600 });
	// What is smaller than the area even now stays in its middle.
	expect(move2(1.2, 9999).y).toBeCloseTo(-80);
	expect(move2(1, 9999)).toEqual(WHOLE);
});
