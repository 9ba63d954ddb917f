import { expect, test } from 'vitest';
import { restingStop, speedOf } from './sheet-drag.ts';

test.each([
	['a slow pull, little', 0.8, 0.1, [0, 1], 1],
	['a slow pull, far', 0.4, 0.1, [0, 1], 0],
	['a throw down', 0.9, 0.9, [0, 1], 0],
	['a throw down to the next stop', 0.9, 0.9, [0.25, 0.5, 0.75], 0.75],
	['a throw up', 0.3, -0.9, [0.25, 0.5, 0.75], 0.5],
	['a throw down below the last stop', 0.2, 0.9, [0.25, 0.75], 0.25],
	['a sheet with one stop', 0.7, 0.9, [1], 1]
])('%s', (_, shown, speed, stops, stop) => {
	expect(restingStop(shown, speed, stops)).toBe(stop);
});

test.each<[string, [y: number, time: number][], number, number]>([
	[
		'moves at each frame',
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
		'few moves on a busy phone',
		[
			[0, 0],
			[60, 120],
			[120, 240]
		],
		300,
		0.5
	],
	[
		'a rest before letting go',
		[
			[0, 0],
			[120, 60]
		],
		300,
		0
	],
	['a touch that never moved', [[0, 0]], 10, 0]
])('the speed of %s', (_, way, letGoAt, speed) => {
	const trail = way.map(([y, time]) => ({ y, time }));
	expect(speedOf(trail, letGoAt)).toBe(speed);
});
