import { expect, test } from 'vitest';
import { slideAt, slidesOf } from './banner-loop.ts';

test.each([
	['the first banner', 1, { index: 0, originalSlide: 1, isCopy: false }],
	['more than half-way to the second banner', 1.6, { index: 1, originalSlide: 2, isCopy: false }],
	['the copy after the last banner', 4, { index: 0, originalSlide: 1, isCopy: true }],
	['the copy before the first banner', 0, { index: 2, originalSlide: 3, isCopy: true }],
	['just before the copy after the last banner', 3.8, { index: 0, originalSlide: 1, isCopy: false }]
])('returns the slide for the scroll position: %s', (_, position, expected) => {
	expect(slideAt(position, 3)).toEqual(expected);
});

test('does not loop a single banner', () => {
	expect(slidesOf([{}])).toHaveLength(1);
	expect(slideAt(0, 1)).toEqual({ index: 0, originalSlide: 0, isCopy: false });
});
