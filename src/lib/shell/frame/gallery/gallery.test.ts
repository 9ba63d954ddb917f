import { expect, test } from 'vitest';
import { rowOffset, stepTo } from './gallery-steps.ts';

test.each([
	[1, -1, 4, 4],
	[4, 1, 4, 1],
	[2, 1, 4, 3],
	[1, 1, 1, 1]
] as const)('from %i, a step of %i among %i leads to %i', (position, step, count, next) => {
	expect(stepTo(position, step, count)).toBe(next);
});

test('centers the current dot without gaps at the ends', () => {
	const offsets = [1, 20, 40].map((position) => rowOffset(position, 40, 200));
	expect(offsets).toEqual([0, 144, 300]);
	expect(rowOffset(5, 5, 200)).toBe(0);
});
