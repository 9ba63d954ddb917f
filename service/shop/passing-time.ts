/*
 * Catches up on date-dependent work whenever letTimePass is called, without timers. Due refunds
 * are settled first, then each active subscription gets its missing monthly coins and is renewed
 * or ended if its period is over. Each step changes the date, counter or flag that made it due,
 * which keeps the next call from repeating it.
 */
import { now } from '../clock.ts';
import { notify } from '../social/people.ts';
import type { State } from '../state.ts';
import type { Subscription, Transaction } from './model.ts';
import { walletOf, spend } from './money.ts';
import { lock } from './ownership.ts';
import { charge, monthsLater, monthsOf } from './subscription-orders.ts';

/** Bonus coins per month of the collector's plan, even if it is paid yearly. */
const monthlyCoins = 2000;

/**
 * A missing date is never due, but a date equal to the current time is.
 */
const isDue = (date?: string) => date !== undefined && Date.parse(date) <= now().getTime();

function refund(state: State, transaction: Transaction): void {
	const { userId, receiverId, kind, volumes = [], coins = 0, total, office = {} } = transaction;
	transaction.status = 'refunded';
	transaction.refunded = { status: 'accepted', reason: office.refundReason ?? '' };
	transaction.office = { ...office, refundAt: undefined };
	const wallet = walletOf(state, userId);
	// Some of the coins may be spent already, so no more is taken than the wallet still holds:
	// with 120 left of 500, it takes 120 and ends at zero, not below.
	if (kind === 'coins') spend(wallet, Math.min(coins, wallet.balance + wallet.bonusCoins));
	if (kind === 'volumes') {
		const bonus = office.bonusSpent ?? 0;
		wallet.bonusCoins += bonus;
		// The wallet counts hundredths of the price: a total of 4.9 with 90 bonus coins spent
		// returns 90 bonus coins and 490 - 90 = 400 to the balance.
		wallet.balance += Math.round(total * 100) - bonus;
		for (const { pathName, number } of volumes) lock(state, receiverId, pathName, [number]);
	}
	notify(state, userId, 'refund', 'Rimborso completato', 'Abbiamo accettato la tua richiesta.');
}

function renewOrEnd(state: State, subscription: Subscription): void {
	// A pending plan change takes effect only here, at renewal. If the plan can't be found, the
	// subscription ends just as it does without auto-renewal.
	const planId = subscription.changes?.planId ?? subscription.planId;
	const plan = state.plans.find((one) => one._id === planId);
	if (!subscription.autoRenewal || !plan) {
		subscription.active = false;
		subscription.trial = false;
		return;
	}
	const price = subscription.changes?.price ?? plan.price;
	// lastSub and monthsWithCoins must be reset before bringCoins runs below, because it works out
	// the due months from them.
	Object.assign(subscription, {
		planId,
		changes: undefined,
		trial: false,
		billingPeriod: plan.renewalPeriod,
		expires: monthsLater(now(), monthsOf(plan)),
		lastSub: now().toISOString(),
		monthsWithCoins: 0
	});
	charge(state, subscription, plan, price);
	bringCoins(state, subscription);
}

function bringCoins(state: State, subscription: Subscription): void {
	const { userId, planId, lastSub = '' } = subscription;
	const plan = state.plans.find((one) => one._id === planId);
	if (plan?.type !== 'collectionist') return;
	const isBegun = (month: number) =>
		month < monthsOf(plan) && isDue(monthsLater(new Date(lastSub), month));
	// Several months can fall due between two calls, so each one gets its own coins and
	// notification. Months count from 0, and the plan's length is the limit.
	for (; isBegun(subscription.monthsWithCoins); subscription.monthsWithCoins++) {
		walletOf(state, userId).bonusCoins += monthlyCoins;
		const text = 'I tuoi VovUrid del mese sono pronti.';
		notify(state, userId, 'coin_renew', 'VovUrid in arrivo', text);
	}
}

/** Processes refunds, renewals and monthly coins that have become due since the last request. */
export function letTimePass(state: State): void {
	for (const one of state.transactions) if (isDue(one.office?.refundAt)) refund(state, one);
	for (const one of state.subscriptions) {
		// Coins come before renewal, since renewing resets the counter and months not yet paid out
		// would be lost.
		if (one.active) bringCoins(state, one);
		if (one.active && isDue(one.expires)) renewOrEnd(state, one);
	}
}
