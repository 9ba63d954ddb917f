import { expect, test } from 'vitest';
import { edges, move, WHOLE, zoom } from './zoom-view.ts';

test('zooms around the fingers and leaves no gap at the edges', () => {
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

test('never pans to the empty space around an image', () => {
	const area = { width: 400, height: 800, picture: { width: 400, height: 600 } };
	const move2 = (factor: number, by: number) =>
		move({ factor, x: 0, y: 0 }, { x: by, y: by }, area);
	expect(move2(2, 9999)).toEqual({ factor: 2, x: 0, y: -200 });
	expect(move2(2, -9999)).toEqual({ factor: 2, x: -400, y: -600 });
	// An image that is still smaller than the area remains centred.
	expect(move2(1.2, 9999).y).toBeCloseTo(-80);
	expect(move2(1, 9999)).toEqual(WHOLE);
});
