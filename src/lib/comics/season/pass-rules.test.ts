import { expect, test } from 'vitest';
import type { Challenge, Reward, SeasonPass } from '#lib/core/records.ts';
import {
	currentSpecial,
	hasClaimable,
	readingChallenges,
	rewardRows,
	seasonStats,
	xpShare
} from './pass-rules.ts';

const NOW = Date.parse('2026-05-10T12:00:00.400Z');
const at = (hours: number) => new Date(NOW + hours * 3_600_000).toISOString();

const reward = (more: Partial<Reward>): Reward => ({
	_id: '1',
	premium: false,
	prize: 'coins',
	claimed: false,
	...more
});
const special = (_id: string, from: number, to: number) =>
	reward({ _id, startDate: at(from), endDate: at(to) });
const pass = (more: Partial<SeasonPass>) =>
	({ xp: 100, rewards: [], challenges: [], ...more }) as unknown as SeasonPass;

test.each<[string, Partial<SeasonPass>, boolean]>([
	['no rewards', {}, false],
	['exactly the required points', { rewards: [reward({ xpRequired: 100 })] }, true],
	['one point too few', { rewards: [reward({ xpRequired: 101 })] }, false],
	['the season has ended', { rewards: [reward({ xpRequired: 10 })], finalResume: true }, false],
	['an already claimed reward', { rewards: [reward({ xpRequired: 10, claimed: true })] }, false],
	[
		'a premium reward without a subscription',
		{ rewards: [reward({ xpRequired: 10, premium: true })] },
		false
	],
	[
		'a premium reward with a subscription',
		{ rewards: [reward({ xpRequired: 10, premium: true })], subscriptionActive: true },
		true
	],
	['a special reward in its last second', { specialRewards: [special('1', -1, 0)] }, true],
	['a special reward that has ended', { specialRewards: [special('1', -2, -1)] }, false]
])('detects claimable rewards: %s', (_, record, expected) => {
	expect(hasClaimable(pass(record), NOW)).toBe(expected);
});

test.each([
	['the active one', [special('later', 5, 6), special('open', -1, 1)], 'open'],
	[
		'the next one if none is active',
		[special('late', 9, 10), special('next', 2, 3), special('over', -2, -1)],
		'next'
	],
	[
		'the last one if all have ended',
		[special('first', -9, -8), special('last', -4, -3), special('mid', -7, -6)],
		'last'
	]
])('chooses among several special rewards: %s', (_, rewards, expected) => {
	expect(currentSpecial(rewards, NOW)?._id).toBe(expected);
});

test('groups rewards in rows by points; a free volume or a premium reward alone is wide', () => {
	const rows = rewardRows([
		reward({ _id: 'volume', xpRequired: 300, prize: 'volume' }),
		reward({ _id: 'hidden', xpRequired: 300, premium: true }),
		reward({ _id: 'alone', xpRequired: 200, premium: true }),
		reward({ _id: 'premium', xpRequired: 50, premium: true, prize: 'volume' }),
		reward({ _id: 'free', xpRequired: 50 })
	]);
	expect(rows.map(({ xp, free, premium, wide }) => [xp, free?._id, premium?._id, wide])).toEqual([
		[50, 'free', 'premium', false],
		[200, undefined, 'alone', true],
		[300, 'volume', undefined, true]
	]);
});

test.each([
	[0, 1000, 0],
	[250, 1000, 29.07],
	[500, 1000, 57.39],
	[1000, 1000, 100],
	[1500, 1000, 100],
	[10, 0, 0]
])('%i of %i points fill the bar to %f %%', (xp, top, expected) => {
	expect(xpShare(xp, top)).toBeCloseTo(expected, 1);
});

test('summarises a season by its completed challenges', () => {
	const challenge = (code: string, target: number, completed = true) =>
		({ code, target, completed }) as Challenge;
	const challenges = [
		challenge('readingTime#1', 1800),
		challenge('readingTime#2', 900),
		challenge('readingTime#3', 600, false),
		challenge('login#1', 1)
	];
	expect(seasonStats(pass({ challenges, rewards: [reward({ claimed: true })] }))).toEqual({
		completed: 3,
		challenges: 4,
		readingMinutes: 45,
		logins: 1,
		claimed: 1,
		rewards: 1
	});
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
});
