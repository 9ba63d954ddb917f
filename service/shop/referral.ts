/*
 * Creates referral codes, checks whether a user may enter one and rewards its owner. Each user has
 * one referral, created when it is first needed. Checking and rewarding are separate steps:
 * referralOf refuses with an error and records no use, while rewardReferral records the use and
 * pays without repeating those checks, so the check has to come first.
 */
import type { User } from '../accounts/model.ts';
import { bodyOf, requireUser } from '../request.ts';
import { italianTime, now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { notify } from '../social/people.ts';
import { findUser, userSummary, type State } from '../state.ts';
import type { Referral } from './model.ts';
import { walletOf } from './money.ts';

/** Bonus coins for the user who enters a referral code, and for the code's owner. */
export const referralBonus = 100;

const mostFriends = 10;
const earningPerUse = 0.5;
const months = new Intl.DateTimeFormat('it', { month: 'long', timeZone: 'Europe/Rome' });

function ownReferral(state: State, user: User): Referral {
	const known = state.referrals.find((one) => one.userId === user._id);
	if (known) return known;
	// Only plain letters and digits remain, and the start of the user ID tells similar names
	// apart: "marta_vignette" with an ID starting with "ab12" gets MARTAVIGAB12.
	const name = user.username.replace(/[^a-z0-9]/gi, '').toUpperCase();
	const code = `${name.slice(0, 8)}${user._id.slice(0, 4).toUpperCase()}`;
	const referral = { userId: user._id, code, influencer: false, uses: [], byMonth: [] };
	state.referrals.push(referral);
	return referral;
}

export function findReferral(state: State, code: string): Referral | undefined {
	// Referrals are created on demand, so every user needs one before the search. Otherwise the
	// code of someone who has never looked it up would not be found.
	for (const user of state.users) ownReferral(state, user);
	// Case and surrounding spaces in the input don't matter, but a stored code must be in upper
	// case to match.
	return state.referrals.find((one) => one.code === code.trim().toUpperCase());
}

/** Returns the bonus of a referral code, or responds with an error if the user can't use the code. */
export function referralOf(state: State, user: User, code: string) {
	const referral = findReferral(state, code) ?? fail(404, 'PAYMENT_ERROR.CODE_NOT_FOUND');
	// fail never returns, so each check below ends the request, and their order decides which
	// reason a user sees if several apply.
	const refuse = (reason: string): never => fail(409, `REFERRAL_ERROR.${reason}`);
	if (referral.userId === user._id) refuse('YOU_CANNOT_USE_YOUR_OWN_REFERRAL_CODE');
	if (referral.uses.some((one) => one.userId === user._id)) {
		refuse('YOU_CAN_USE_THIS_CODE_ONLY_ONCE');
	}
	if (referral.expires && Date.parse(referral.expires) < now().getTime()) {
		refuse('REFERRAL_IS_EXPIRED');
	}
	if (!state.accounts.find((one) => one.userId === user._id)?.verified) refuse('USER_NOT_VERIFIED');
	// The limit holds for friends' codes only: with nine uses recorded the tenth user passes, and
	// the eleventh is refused.
	if (!referral.influencer && referral.uses.length >= mostFriends) {
		refuse('REFERRAL_ALREADY_USED_BY_10_USERS');
	}
	if (state.transactions.some((one) => one.userId === user._id && one.kind === 'coins')) {
		refuse('CODE_IS_USABLE_ONLY_FOR_THE_FIRST_PURCHASE');
	}
	return {
		codeType: referral.influencer ? 'referral_influencer' : 'referral_friend',
		value: referralBonus,
		name: findUser(state, referral.userId)?.username
	};
}

/** Rewards the owner of a referral code for a friend's first purchase. */
export function rewardReferral(state: State, user: User, code: string): void {
	const referral = findReferral(state, code);
	if (!referral) return;
	// Uses are recorded for influencers too, since the check for a second use of the same code
	// depends on them.
	referral.uses.push({ userId: user._id, date: now().toISOString() });
	if (referral.influencer) {
		// Noon in Italy falls on the same calendar day in UTC, so the UTC year and the month in
		// Rome belong together, even just after midnight on New Year's Day.
		const today = new Date(italianTime(0, '12:00'));
		const [year, month] = [today.getUTCFullYear(), months.format(today)];
		let entry = referral.byMonth.find((one) => one.year === year && one.month === month);
		if (!entry) {
			entry = { year, month, redeemed: 0, earning: 0 };
			referral.byMonth.push(entry);
		}
		entry.redeemed += 1;
		// Steps of 0.5 add up exactly; the rounding keeps two decimals if earningPerUse is set to
		// another amount.
		entry.earning = Math.round((entry.earning + earningPerUse) * 100) / 100;
		// Influencers collect earnings per month, so they must not reach the coins and the
		// notification below.
		return;
	}
	walletOf(state, referral.userId).bonusCoins += referralBonus;
	const text = `Ha usato il tuo codice: ${referralBonus} VovUrid per te!`;
	notify(state, referral.userId, 'referral', user.username, text, {
		payer: userSummary(user)
	});
}

export const referralRoutes: Routes = (app, state) => {
	app.get(`${main}/users/referral`, (request) => {
		const { code, influencer, uses, byMonth } = ownReferral(state, requireUser(request));
		// Influencers see monthly sums only, without the names and dates that other owners get.
		if (influencer) return { code, influencer, referralsByMonth: byMonth };
		const users = uses.map(({ userId, date }) => ({
			username: findUser(state, userId)?.username ?? '',
			date
		}));
		return { code, influencer, totalUsers: users.length, users };
	});

	// Used during registration, so the request needs no signed-in user.
	app.post(`${main}/users/referral/check`, (request) => {
		const { code } = bodyOf<{ code?: string }>(request);
		const referral =
			findReferral(state, code ?? '') ?? fail(404, 'REFERRAL_ERROR.REFERRAL_CODE_NOT_FOUND');
		return { name: findUser(state, referral.userId)?.username };
	});
};
