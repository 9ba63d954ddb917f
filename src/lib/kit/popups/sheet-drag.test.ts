import { expect, test } from 'vitest';
import { restingStop, speedOf } from './sheet-drag.ts';

test.each([
	['a short, slow drag', 0.8, 0.1, [0, 1], 1],
	['a long, slow drag', 0.4, 0.1, [0, 1], 0],
	['a fast swipe down', 0.9, 0.9, [0, 1], 0],
	['a fast swipe down to the next stop', 0.9, 0.9, [0.25, 0.5, 0.75], 0.75],
	['a fast swipe up', 0.3, -0.9, [0.25, 0.5, 0.75], 0.5],
	['a fast swipe down below the lowest stop', 0.2, 0.9, [0.25, 0.75], 0.25],
	['a fast swipe down with only one stop', 0.7, 0.9, [1], 1]
])('finds the stop of a sheet after %s', (_, shown, speed, stops, stop) => {
	expect(restingStop(shown, speed, stops)).toBe(stop);
});

test.each<[string, [y: number, time: number][], number, number]>([
	[
		'a finger with one event per frame',
		[
			[0, 0],
			[16, 16],
			[32, 32],
			[48, 48],
			[80, 64]
		],
		70,
		1.25
	],
	[
		'a finger with few events on a busy phone',
		[
			[0, 0],
			[60, 120],
			[120, 240]
		],
		300,
		0.5
	],
	[
		'a finger that rests before it is lifted',
		[
			[0, 0],
			[120, 60]
		],
		300,
		0
	],
	['a finger that never moved', [[0, 0]], 10, 0]
])('the speed of %s', (_, way, letGoAt, speed) => {
	const trail = way.map(([y, time]) => ({ y, time }));
	expect(speedOf(trail, letGoAt)).toBe(speed);
});
