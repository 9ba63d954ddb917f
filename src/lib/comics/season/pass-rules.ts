import type { Challenge, Reward, SeasonPass } from '#lib/core/records.ts';
import { windowState } from '#lib/core/time-window.ts';

type Standing = Pick<SeasonPass, 'xp' | 'subscriptionActive'>;

/** Returns what the user still needs to claim a reward: points, or a subscription. */
export function missingFor(
	{ xpRequired = 0, premium }: Reward,
	{ xp, subscriptionActive }: Standing
): 'points' | 'subscription' | undefined {
	if (xp < xpRequired) return 'points';
	return premium && !subscriptionActive ? 'subscription' : undefined;
}

export function hasClaimable(pass: SeasonPass, now: number): boolean {
	// A season that is over displays only its summary, without rewards to claim.
	if (pass.finalResume) return false;
	return (
		pass.rewards.some((reward) => !reward.claimed && !missingFor(reward, pass)) ||
		(pass.specialRewards ?? []).some(
			(reward) => !reward.claimed && windowState(reward, now) === 'active'
		)
	);
}

export function withClaim(pass: SeasonPass, id: string, claimed: boolean): SeasonPass {
	const mark = (reward: Reward) => (reward._id === id ? { ...reward, claimed } : reward);
	return {
		...pass,
		rewards: pass.rewards.map(mark),
		specialRewards: pass.specialRewards?.map(mark)
	};
}

export const isOpen = (challenge: Challenge, now?: number) =>
	!challenge.completed && windowState(challenge, now) === 'active';

const PAGE_CHALLENGES = /readingday|readingweek|readingseason/i;
const TIME_CHALLENGES = /readingtime/i;

/** Returns the codes of open challenges for pages read and for reading time. */
export function readingChallenges(
	{ challenges, events }: Pick<SeasonPass, 'challenges' | 'events'>,
	now?: number
): { pages: string[]; seconds: string[] } {
	const codes = (list: Challenge[], kind: RegExp) => [
		...new Set(
			list.filter((one) => kind.test(one.code) && isOpen(one, now)).map(({ code }) => code)
		)
	];
	const ofEvents = events.flatMap((event) => event.challenges);
	return {
		pages: codes([...challenges, ...ofEvents], PAGE_CHALLENGES),
		seconds: codes(challenges, TIME_CHALLENGES)
	};
}

export interface RewardRow {
	xp: number;
	free?: Reward;
	premium?: Reward;
	/** Whether the row's only reward takes both columns. */
	wide: boolean;
}

export function rewardRows(rewards: Reward[]): RewardRow[] {
	const steps = [...new Set(rewards.map(({ xpRequired = 0 }) => xpRequired))];
	return steps
		.sort((one, other) => one - other)
		.map((xp) => {
			const row = rewards.filter(({ xpRequired = 0 }) => xpRequired === xp);
			const free = row.find(({ premium }) => !premium);
			const premium = row.find((reward) => reward.premium);
			const isFreeVolume = free?.prize === 'volume';
			return { xp, free, premium: isFreeVolume ? undefined : premium, wide: !free || isFreeVolume };
		});
}

/** Points needed for the last reward; 0 without rewards. */
export const topXp = (rewards: Reward[]) =>
	Math.max(0, ...rewards.map(({ xpRequired = 0 }) => xpRequired));

/**
 * Returns the filled part of the progress bar, in percent. It grows faster at first, to encourage
 * beginners.
 */
export function xpShare(xp: number, top: number): number {
	if (top <= 0) return 0;
	const share = (1 - Math.exp(-((xp / top) ** 1.15))) / (1 - Math.exp(-1));
	return Math.min(100, share * 100);
}

/**
 * Returns the active special reward, otherwise the next one to start, otherwise the last one that ended.
 */
export function currentSpecial(rewards: Reward[], now: number): Reward | undefined {
	const inState = (state: string) => rewards.filter((one) => windowState(one, now) === state);
	const by = (key: 'startDate' | 'endDate') => (one: Reward, other: Reward) =>
		Date.parse(one[key] ?? '') - Date.parse(other[key] ?? '');
	return (
		inState('active')[0] ??
		inState('pending').sort(by('startDate'))[0] ??
		inState('expired').sort(by('endDate')).at(-1)
	);
}

export function seasonStats({ challenges, rewards }: SeasonPass) {
	const completed = challenges.filter((challenge) => challenge.completed);
	const seconds = completed
		.filter(({ code }) => code.includes('readingTime'))
		.reduce((sum, { target }) => sum + target, 0);
	return {
		completed: completed.length,
		challenges: challenges.length,
		readingMinutes: Math.round(seconds / 60),
		logins: completed.filter(({ code }) => code.includes('login')).length,
		claimed: rewards.filter(({ claimed }) => claimed).length,
		rewards: rewards.length
	};
}
