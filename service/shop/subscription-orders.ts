import { now } from '../clock.ts';
import { notify } from '../social/people.ts';
import { newId, type State } from '../state.ts';
import { type Checkout, type Plan, type Subscription } from './model.ts';

export const monthsOf = ({ renewalPeriod }: Plan) => (renewalPeriod === 'year' ? 12 : 1);

export function monthsLater(start: Date, months: number): string {
	const end = new Date(start);
	end.setUTCMonth(end.getUTCMonth() + months);
	// Shorter months end earlier: one month after January 31 is the last day of February.
	if (end.getUTCDate() !== start.getUTCDate()) end.setUTCDate(0);
	return end.toISOString();
}

export function subscriptionOf(state: State, userId: string): Subscription | undefined {
	return state.subscriptions.find((one) => one.userId === userId);
}

/** Starts the paid plan now, in place of the user's earlier subscription. */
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
		expires: monthsLater(start, monthsOf(plan)),
		lastSub: start.toISOString(),
		monthsWithCoins: 0,
		billingPeriod: plan.renewalPeriod,
		gateway,
		planId
	};
	state.subscriptions = [...state.subscriptions.filter((one) => one !== earlier), subscription];
	charge(state, subscription, plan, price);
	notify(state, userId, 'buy_sub', 'Abbonamento attivo', 'Tutte le serie incluse ti aspettano.');
}

/** Records the payment for a subscription period that begins now. */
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
}
