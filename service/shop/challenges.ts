import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Account } from '../accounts/model.ts';
import { currentUser, listOf } from '../request.ts';
import { now } from '../clock.ts';
import { social } from '../http.ts';
import { notify } from '../social/people.ts';
import type { State } from '../state.ts';
import type { Challenge, Player } from './model.ts';
import { walletOf } from './money.ts';
import { findReferral } from './referral.ts';

/** Experience points for a completed challenge, by its duration. */
const points = { day: 20, week: 150, season: 250 };

/**
 * Requests that count as progress in a challenge.
 * Reading, searches and page visits are reported by the app itself.
 */
const deeds: [method: string, path: RegExp, kinds: string[]][] = [
	['PATCH', /\/reactions\/reviews\//, ['reviewReact']],
	['POST', /\/calendar\/interests$/, ['interest']],
	['POST', /\/series\/follow$/, ['interest']],
	['POST', /^\/social\/v1\/(comments|subthreads)$/, ['comments']],
	['PUT', /\/series\/[^/]+\/advices$/, ['recommend']],
	['PUT', /\/carts$/, ['addToCart']],
	['PUT', /\/users\/library\/[^/]+$/, ['status', 'updateLibraryStatus']],
	['PUT', /\/users\/library\/[^/]+\/reader$/, ['updateSettings', 'updateSettingsReader']],
	['PUT', /\/users\/library\/[^/]+\/paper\/status$/, ['addPaper']],
	['PUT', /\/playlists\/[^/]+\/follow$/, ['followPlaylist']],
	['POST', /\/payments\/checkCode$/, ['redeemCoupon']],
	['POST', /\/payments\/buy\/volumes$/, ['purchase']],
	['GET', /\/series\/[^/]+\/popup\/v3$/, ['viewSerie']]
];

function kindsOf({ method, url, body }: FastifyRequest): string[] {
	const path = url.replace(/\?.*/, '');
	if (method === 'POST' && path === `${social}/reviews`) {
		return (body as { text?: string })?.text ? ['review'] : ['vote'];
	}
	return deeds.find(([verb, form]) => verb === method && form.test(path))?.[2] ?? [];
}

export function watchDeeds(app: FastifyInstance, state: State): void {
	app.addHook('onSend', async (request, reply, payload) => {
		if (reply.statusCode >= 300) return payload;
		const kinds = kindsOf(request);
		const player = kinds.length ? playerOf(state, currentUser(request)?._id) : undefined;
		if (!player) return payload;
		const { volumeIds } = (request.body ?? {}) as { volumeIds?: string | string[] };
		const amount = kinds.includes('purchase') ? listOf(volumeIds).length : 1;
		advanceKinds(state, player, kinds, amount);
		return payload;
	});
}

function advanceKinds(state: State, player: Player, kinds: string[], amount: number): void {
	for (const { challenge } of allChallenges(state)) {
		const [kind = ''] = challenge.code.split('#');
		if (kinds.includes(kind)) advance(state, player, challenge, amount);
	}
}

/** Counts a new user as invited by the owner of the friend's code that they have entered. */
export function countInvitation(state: State, { friendReferral = '' }: Account): void {
	const player = playerOf(state, findReferral(state, friendReferral)?.userId);
	if (player) advanceKinds(state, player, ['inviteFriend'], 1);
}

export function playerOf(state: State, userId: string | undefined): Player | undefined {
	return state.season.players.find((one) => one.userId === userId);
}

/** Challenges of the season and of its events; only those of events pay coins. */
export function allChallenges(state: State): { challenge: Challenge; coins?: number }[] {
	const { challenges, events } = state.season;
	return [
		...challenges.map((challenge) => ({ challenge })),
		...events.flatMap(({ challenges: own, quantity }) =>
			own.map((challenge) => ({ challenge, coins: quantity }))
		)
	];
}

export function isRunning({
	startDate,
	endDate
}: {
	startDate?: string;
	endDate?: string;
}): boolean {
	const time = now().getTime();
	return Date.parse(startDate ?? '') <= time && time <= Date.parse(endDate ?? '');
}

export function advance(
	state: State,
	player: Player,
	challenge: Challenge,
	amount: number,
	mode: 'add' | 'set' = 'add'
): void {
	const { _id, target, duration, name } = challenge;
	const before = player.progress[_id] ?? 0;
	if (!isRunning(challenge) || before >= target) return;
	const after = Math.min(target, mode === 'add' ? before + amount : Math.max(before, amount));
	player.progress[_id] = after;
	if (after < target) return;
	const coins = allChallenges(state).find((one) => one.challenge === challenge)?.coins;
	if (coins) walletOf(state, player.userId).bonusCoins += coins;
	else player.xp += points[duration];
	notify(state, player.userId, 'achievement_unlocked', 'ZizOvadurore superata!', name);
}
