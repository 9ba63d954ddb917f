import { expect, test } from 'vitest';
import { choose, isChosen } from './chosen.ts';

test('choose() keeps the order of the taps without duplicates', () => {
	const taps = choose(choose(choose(undefined, 'b', true), 'a', true), 'b', true);
	expect(taps).toEqual(['b', 'a']);
	expect(choose(['x', 'b', 'a', 'b'], 'b', false)).toEqual(['x', 'a']);
});

test('isChosen() compares records by _id, other values by identity', () => {
	const genre = { _id: '1', name: 'Fantasy' };
	expect(isChosen([{ ...genre }], genre)).toBe(true);
	expect(isChosen([{ _id: '2', name: 'Fantasy' }], genre)).toBe(false);
	expect(isChosen([{ name: 'Fantasy' }], { name: 'Fantasy' })).toBe(false);
	expect(isChosen([null, undefined], null)).toBe(true);
});
