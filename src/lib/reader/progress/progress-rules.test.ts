import { expect, test } from 'vitest';
import type { Position } from '#lib/core/records.ts';
import { furthest } from './progress-rules.ts';

const chapters = [
	{ volume: 1, number: 1, pages: 10 },
	{ volume: 6, number: 57, pages: 10 },
	{ volume: 6, number: 60, pages: 10 }
];
const at = (volume: number, chapter: number, page: number): Position => ({ volume, chapter, page });

test.each([
	['a page without earlier progress', undefined, at(1, 1, 3), at(1, 1, 3)],
	['a further page', at(1, 1, 3), at(1, 1, 7), at(1, 1, 7)],
	['an earlier page', at(1, 1, 7), at(1, 1, 3), at(1, 1, 7)],
	['an earlier chapter', at(6, 57, 2), at(1, 1, 9), at(6, 57, 2)],
	['a further chapter', at(6, 57, 9), at(6, 60, 1), at(6, 60, 1)],
	[
		'a further chapter, when the earlier one was moved to a volume',
		at(9999, 57, 4),
		at(6, 60, 2),
		at(6, 60, 2)
	],
	['the same chapter after it was moved to a volume', at(9999, 57, 4), at(6, 57, 2), at(6, 57, 4)],
	['a page when the furthest chapter no longer exists', at(3, 30, 4), at(1, 1, 2), at(1, 1, 2)]
])('returns the furthest position after reading %s', (_, reached, current, expected) => {
	expect(furthest(chapters, reached, current)).toEqual(expected);
});
