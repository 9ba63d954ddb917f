import { expect, test } from 'vitest';
import type { Challenge, Position } from '#lib/core/records.ts';
import { furthest, readingChallenges } from './progress-rules.ts';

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

test('returns each active reading challenge once', () => {
	const now = Date.parse('2026-06-15T12:00:00.900Z');
	const challenge = (code: string, more: Partial<Challenge> = {}) =>
		({
			code,
			completed: false,
			startDate: '2026-06-01T00:00:00Z',
			endDate: '2026-06-15T12:00:00Z',
			...more
		}) as Challenge;
	const pass = {
		challenges: [
			challenge('readingDay#1'),
			challenge('readingDay#1'),
			challenge('readingTime#1'),
			challenge('readingWeek#2', { completed: true }),
			challenge('readingSeason#3', { endDate: '2026-06-15T11:59:59Z' }),
			challenge('comments#1')
		],
		events: [{ challenges: [challenge('readingDay#9'), challenge('readingTime#9')] }]
	} as Parameters<typeof readingChallenges>[0];
	expect(readingChallenges(pass, now)).toEqual({
		pages: ['readingDay#1', 'readingDay#9'],
		seconds: ['readingTime#1']
	});
	expect(readingChallenges('', now)).toEqual({ pages: [], seconds: [] });
});
