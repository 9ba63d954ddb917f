import type { Reward, SeasonPass } from '#lib/core/records.ts';
import { windowState } from '#lib/core/time-window.ts';

type Standing = Pick<SeasonPass, 'xp' | 'subscriptionActive'>;

/** What is still in the way of a reward that has a place on the scale of points. */
export function missingFor(
	{ xpRequired = 0, premium }: Reward,
	{ xp, subscriptionActive }: Standing
): 'points' | 'subscription' | undefined {
	if (xp < xpRequired) return 'points';
	return premium && !subscriptionActive ? 'subscription' : undefined;
}

export function hasClaimable(pass: SeasonPass, now: number): boolean {
	// A season that is over shows its summary only.
	if (pass.finalResume) return false;
	return (
		pass.rewards.some((reward) => !reward.claimed && !missingFor(reward, pass)) ||
		(pass.specialRewards ?? []).some(
			(reward) => !reward.claimed && windowState(reward, now) === 'active'
		)
	);
}

export interface RewardRow {
	xp: number;
	/** The first of its kind in the row; a volume for everybody stands alone. */
	free?: Reward;
	premium?: Reward;
}

export function rewardRows(rewards: Reward[]): RewardRow[] {
	const steps = [...new Set(rewards.map(({ xpRequired = 0 }) => xpRequired))];
	return steps
		.sort((one, other) => one - other)
		.map((xp) => {
			const row = rewards.filter(({ xpRequired = 0 }) => xpRequired === xp);
			const free = row.find(({ premium }) => !premium);
			const premium = row.find((reward) => reward.premium);
			return { xp, free, premium: free?.prize === 'volume' ? undefined : premium };
		});
}

/** The points of the last reward; 0 without rewards. */
export const topXp = (rewards: Reward[]) =>
	Math.max(0, ...rewards.map(({ xpRequired = 0 }) => xpRequired));

/** How much of the bar is full, in percent: it rises faster at first, which encourages beginners. */
export function xpShare(xp: number, top: number): number {
	if (top <= 0) return 0;
	const share = (1 - Math.exp(-((xp / top) ** 1.15))) / (1 - Math.exp(-1));
	return Math.min(100, share * 100);
}

/** The special reward to show: the open one, else the next to open, else the last that was open. */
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
