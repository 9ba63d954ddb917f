import { describe, expect, test } from 'vitest';
import type { Challenge } from '#lib/core/records.ts';
import {
	challengeFigures,
	challengesByWeek,
	dailyChallenges,
	hasExplanation,
	hasWeekBegun
} from './challenge-lists.ts';

const now = Date.parse('2026-06-15T12:00:00');

const challenge = (changes: Partial<Challenge>): Challenge => ({
	_id: 'one',
	code: 'purchase#1',
	name: 'Compra',
	duration: 'day',
	startDate: '2026-06-15T00:00:00',
	endDate: '2026-06-15T23:59:59',
	completed: false,
	progress: 0,
	target: 5,
	...changes
});

test('lists the daily challenges that are active at the given second', () => {
	const challenges = [
		challenge({ _id: 'ends now', endDate: '2026-06-15T12:00:00' }),
		challenge({ _id: 'over', endDate: '2026-06-15T11:59:59' }),
		challenge({ _id: 'starts now', startDate: '2026-06-15T12:00:00' }),
		challenge({ _id: 'next', startDate: '2026-06-15T12:00:01' }),
		challenge({ _id: 'of the week', duration: 'week' })
	];
	expect(dailyChallenges(challenges, now + 500).map(({ _id }) => _id)).toEqual([
		'ends now',
		'starts now'
	]);
});

test('groups weekly challenges in pairs, ordered by start date', () => {
	const starts = ['06-22', '06-08', '06-15', '06-08', '06-15'];
	const weekly = starts.map((day, index) =>
		challenge({ _id: `${index}`, duration: 'week', startDate: `2026-${day}T00:00:00` })
	);
	const weeks = challengesByWeek([challenge({}), ...weekly]);
	expect(weeks.map((week) => week.map(({ _id }) => _id))).toEqual([['1', '3'], ['2', '4'], ['0']]);
});

test.each([
	['later today', '2026-06-15T20:00:00', true],
	['in the past', '2026-06-08T00:00:00', true],
	['tomorrow', '2026-06-16T09:00:00', false]
])('checks whether a week that starts %s is open', (_, startDate, begun) => {
	expect(hasWeekBegun([challenge({ startDate })], now)).toBe(begun);
});

describe('the card of a challenge', () => {
	test.each([
		['vote#1', 7, 5, [5, 5]],
		['readingTime#day', 89, 1800, [1, 30]],
		['readingTime#day', 90, 1800, [2, 30]],
		['READINGTIME', 2400, 1800, [40, 30]],
		['readingDay#1', 90, 60, [60, 60]]
	])('counts %s: %i of %i', (code, progress, target, figures) => {
		expect(challengeFigures(challenge({ code, progress, target }))).toEqual(figures);
	});

	test.each([
		['updateLibraryStatus#1', '', true],
		['reviewReact', undefined, true],
		['purchase#1', 'Contano anche i regali.', true],
		['purchase#1', '', false]
	])(
		'shows whether %s with the description “%s” has an explanation: %s',
		(code, description, marked) => {
			expect(hasExplanation(challenge({ code, description }))).toBe(marked);
		}
	);
});
