import { expect, test } from 'vitest';
import { slideAt, slidesOf } from './banner-loop.ts';

test.each([
	['the first banner', 1, { index: 0, place: 1, isCopy: false }],
	['half-way to the next', 1.6, { index: 1, place: 2, isCopy: false }],
	['the copy behind the last', 4, { index: 0, place: 1, isCopy: true }],
	['the copy before the first', 0, { index: 2, place: 3, isCopy: true }],
	['a copy that is still moving', 3.8, { index: 0, place: 1, isCopy: false }]
])('%s', (_, position, expected) => {
	expect(slideAt(position, 3)).toEqual(expected);
});

test('a single banner does not go round', () => {
	expect(slidesOf([{}])).toHaveLength(1);
	expect(slideAt(0, 1)).toEqual({ index: 0, place: 0, isCopy: false });
});
