/*
 * Serves the season pass: its status, its pictures, joining, claiming rewards and reporting
 * progress. Everything is kept in state.season, with one player entry for each user who has
 * joined, and without that entry the routes here neither give rewards nor count progress. A claim
 * is checked by canClaim, paid out by give and only then recorded for the player. Several routes
 * answer with the same view, which also works for visitors who aren't signed in.
 */
import { readFile } from 'node:fs/promises';
import type { User } from '../accounts/model.ts';
import { bodyOf, currentUser, listOf, paramsOf, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { findSerie, type State } from '../state.ts';
import { advance, allChallenges, isRunning, playerOf, watchDeeds } from './challenges.ts';
import { giveCoupon } from './coupons.ts';
import type { Challenge, Player, Reward } from './model.ts';
import { coinsOf, walletOf } from './money.ts';
import { owns, unlock } from './ownership.ts';
import { subscriptionOf } from './subscription-orders.ts';

const day = 24 * 60 * 60 * 1000;
/** Number of days for which the summary of an ended season is available. */
const summaryDays = 14;

/**
 * Resolved from this module's own location, so the working directory of the process doesn't
 * matter.
 */
const drawings = new URL('../art/season/', import.meta.url);
const picture = (name: string) => `/images/season/${name}.svg`;

/**
 * The picture paths in here are also the list of files that the image route may serve, so a new
 * drawing has to be entered here first.
 */
const theme = {
	bgImg: picture('bgImg'),
	progressColor: '#ff9f43',
	progressBg: '#120726',
	progressIcon: picture('progressIcon'),
	expIcon: picture('expIcon'),
	rewardIcon: picture('rewardIcon'),
	rewardBg: '#b9325c',
	rewardBorderColor: '#150a33',
	challengeBg: 'linear-gradient(90deg, #4a2a9c, #7a3a9e)',
	challengeBorderColor: '#150a33',
	challengeIconColor: '#b8531f',
	textColor: '#f5f3ff',
	weeksSeparatorColor: '#6d4bb8',
	specialRewardBg: 'linear-gradient(267.17deg, #2C1D9D -4.46%, #3A29B4 50.03%, #2C1D9D 105.62%)',
	onboardingHeader: picture('onboardingHeader'),
	onboardingImg: picture('onboardingImg'),
	onboardingFooter: picture('onboardingFooter')
};

/**
 * Used for the hint in the status and for the claim itself. Rewards with xpRequired need enough
 * points: 470 points reach a reward at 400 but not one at 600. Rewards without it depend on
 * isRunning instead. Premium rewards also need an active subscription.
 */
function canClaim(reward: Reward, player: Player, subscriber: boolean): boolean {
	return (
		!player.claimed.includes(reward._id) &&
		(!reward.premium || subscriber) &&
		(reward.xpRequired === undefined ? isRunning(reward) : player.xp >= reward.xpRequired)
	);
}

function seasonView(state: State, user?: User) {
	// players is taken out so that the response doesn't carry the entries of other users.
	const { players: _, challenges, rewards, specialRewards, events, ...season } = state.season;
	const end = Date.parse(season.endDate);
	const time = now().getTime();
	// An ended season can still be viewed for 14 days. The empty end date needs its own test,
	// because it parses to NaN and any comparison with NaN is false.
	if (!season.endDate || time > end + summaryDays * day) fail(404, 'NO_ACTIVE_SEASON_PASS');
	const player = playerOf(state, user?._id);
	const subscriptionActive = Boolean(user && subscriptionOf(state, user._id)?.active);
	const withProgress = (challenge: Challenge) => {
		// A visitor, a user who hasn't joined and a challenge not yet begun all show a progress of
		// 0.
		const progress = player?.progress[challenge._id] ?? 0;
		return { ...challenge, progress, completed: progress >= challenge.target };
	};
	const withPrize = (reward: Reward) => {
		const { pathName = '', number } = reward.volume ?? {};
		const serie = findSerie(state, pathName);
		const coverImage = serie?.volumes.find((one) => one.number === number)?.coverImage;
		return {
			...reward,
			volume: serie && { pathName, titleIT: serie.title.it, number, coverImage },
			claimed: player?.claimed.includes(reward._id) ?? false
		};
	};
	// After the end date the view stays readable as a summary (finalResume), but
	// rewardsToBeRedeemed turns false even if rewards are left.
	return {
		...season,
		theme,
		expIcon: theme.expIcon,
		introBg: theme.bgImg,
		activated: Boolean(player),
		finalResume: time > end,
		subscriptionActive,
		rewardsToBeRedeemed:
			player !== undefined &&
			time <= end &&
			[...rewards, ...specialRewards].some((one) => canClaim(one, player, subscriptionActive)),
		xp: player?.xp ?? 0,
		rewards: rewards.map(withPrize),
		specialRewards: specialRewards.map(withPrize),
		challenges: challenges.map(withProgress),
		events: events.map((event) => ({ ...event, challenges: event.challenges.map(withProgress) }))
	};
}

/** Gives a reward to the user; a volume that they already own is paid out in coins. */
function give(state: State, user: User, { prize, quantity = 0, volume }: Reward) {
	const wallet = walletOf(state, user._id);
	if (prize === 'coins') wallet.bonusCoins += quantity;
	else if (prize === 'coupon') {
		// A coupon lasts 60 days from the claim, not from the season's end. Its quantity is a
		// percentage, so 20 becomes a discount of 0.2.
		const expires = new Date(now().getTime() + 60 * day).toISOString();
		giveCoupon(state, user._id, { discount: quantity / 100 }, expires);
	} else if (volume) {
		const serie = findSerie(state, volume.pathName);
		const found = serie?.volumes.find((one) => one.number === volume.number);
		// Failing here leaves the reward unclaimed, since the claim is recorded only after give
		// has returned.
		if (!serie || !found) fail(404, 'SEASON_PASS_ERROR.VOLUME_NOT_FOUND');
		if (owns(state, user._id, serie.pathName, found.number)) {
			// The sale price counts if there is one: a volume at 6.90 reduced to 4.90 pays 490
			// bonus coins.
			const refundedCoins = coinsOf(found);
			wallet.bonusCoins += refundedCoins;
			return { refundedCoins };
		}
		unlock(state, user, serie, [found.number]);
	}
	return {};
}

export const seasonRoutes: Routes = (app, state) => {
	watchDeeds(app, state);

	app.get('/images/season/:name', async (request, reply) => {
		const { name = '' } = paramsOf(request);
		// The name must match a value of theme exactly before it becomes part of a file path, so
		// something like "../x" is answered as not found.
		if (!Object.values(theme).includes(`/images/season/${name}`)) return reply.callNotFound();
		// 604800 seconds are seven days, so a browser may go on showing an old drawing for a week
		// after a change.
		return reply
			.header('cache-control', 'public, max-age=604800')
			.header('cross-origin-resource-policy', 'cross-origin')
			.type('image/svg+xml')
			.send(await readFile(new URL(name, drawings)));
	});

	app.get(`${main}/season-pass/status`, (request) => seasonView(state, currentUser(request)));
	app.get(`${main}/season-pass/refresh`, (request) => seasonView(state, currentUser(request)));

	app.post(`${main}/season-pass/participate`, (request) => {
		const user = requireUser(request);
		if (!isRunning(state.season)) fail(409, 'SEASON_PASS_ERROR.NOT_RUNNING');
		// Joining again keeps the existing entry with its points, claims and progress.
		if (!playerOf(state, user._id)) {
			state.season.players.push({ userId: user._id, xp: 0, claimed: [], progress: {} });
		}
		return seasonView(state, user);
	});

	app.post(`${main}/season-pass/rewards/:id/claim`, (request) => {
		const user = requireUser(request);
		const { rewards, specialRewards } = state.season;
		const reward =
			[...rewards, ...specialRewards].find((one) => one._id === paramsOf(request).id) ??
			fail(404, 'SEASON_PASS_ERROR.REWARD_NOT_FOUND');
		const player = playerOf(state, user._id);
		const subscriber = subscriptionOf(state, user._id)?.active ?? false;
		if (!player || !canClaim(reward, player, subscriber)) {
			fail(409, 'SEASON_PASS_ERROR.REWARD_NOT_CLAIMABLE');
		}
		const given = give(state, user, reward);
		// Recorded after give, so a failed payout can be claimed again. Nothing is awaited in
		// between, so no second request can run before the reward counts as claimed.
		player.claimed.push(reward._id);
		return given;
	});

	app.post(`${main}/season-pass/progress`, (request) => {
		const player = playerOf(state, requireUser(request)._id);
		const { challengeCodes, progress, mode } = bodyOf<{
			challengeCodes: string | string[];
			progress: number;
			mode: 'add' | 'set';
		}>(request);
		// The negated comparison also rejects NaN, which "progress < 0" would let through. Zero is
		// accepted.
		if (typeof progress !== 'number' || !(progress >= 0)) fail(400, 'BAD_REQUEST.PROGRESS');
		const codes = listOf(challengeCodes);
		// For a user who hasn't joined, the list is empty and the request succeeds without any
		// effect.
		for (const { challenge } of player ? allChallenges(state) : []) {
			if (player && codes.includes(challenge.code)) {
				// Any mode other than "set", also a missing one, adds to the progress.
				advance(state, player, challenge, progress, mode === 'set' ? 'set' : 'add');
			}
		}
	});
};
