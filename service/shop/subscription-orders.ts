import { now } from '../clock.ts';
import { notify } from '../social/people.ts';
import { newId, type State } from '../state.ts';
import { type Checkout, type Plan, type Subscription } from './model.ts';
import { walletOf } from './money.ts';

/** Coins that the collector's plan brings every month. */
const monthlyCoins = 2000;

export function periodEnd(start: Date, { renewalPeriod }: Pick<Plan, 'renewalPeriod'>): string {
	const end = new Date(start);
	end.setUTCMonth(end.getUTCMonth() + (renewalPeriod === 'year' ? 12 : 1));
	// The 31st of a month may have no counterpart.
	if (end.getUTCDate() !== start.getUTCDate()) end.setUTCDate(0);
	return end.toISOString();
}

export function subscriptionOf(state: State, userId: string): Subscription | undefined {
	return state.subscriptions.find((one) => one.userId === userId);
}

/** Starts the plan now, in place of whatever the user had. */
export function deliverSubscription(state: State, checkout: Checkout, planId: string): void {
	const plan = state.plans.find((one) => one._id === planId);
	if (!plan) return;
	const { userId, gateway, price } = checkout;
	const earlier = subscriptionOf(state, userId);
	const start = now();
	const subscription: Subscription = {
		_id: earlier?._id ?? newId(state),
		userId,
		active: true,
		trial: false,
		autoRenewal: true,
		startDate: earlier?.active && !earlier.trial ? earlier.startDate : start.toISOString(),
		expires: periodEnd(start, plan),
		lastSub: start.toISOString(),
		billingPeriod: plan.renewalPeriod,
		gateway,
		planId
	};
	state.subscriptions = [...state.subscriptions.filter((one) => one !== earlier), subscription];
	charge(state, subscription, plan, price);
	notify(state, userId, 'buy_sub', 'Abbonamento attivo', 'Tutte le serie incluse ti aspettano.');
}

/** Writes down a paid period that begins now, and gives the coins that come with it. */
export function charge(
	state: State,
	{ userId, gateway, expires }: Subscription,
	plan: Plan,
	price: number
): void {
	const date = now().toISOString();
	state.transactions.push({
		_id: newId(state),
		kind: 'subscription',
		userId,
		receiverId: userId,
		date,
		status: 'paid',
		gateway: gateway === 'paypal' ? 'paypal' : 'stripe',
		total: price,
		type: plan.type,
		billingPeriod: plan.renewalPeriod,
		subPeriod: { start: date, end: expires }
	});
	if (plan.type === 'collectionist') walletOf(state, userId).bonusCoins += monthlyCoins;
}
