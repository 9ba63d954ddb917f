import { bodyOf, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { recordReadings } from '../reading/readings.ts';
import type { State } from '../state.ts';
import { openCheckout, receivePayments } from './checkout.ts';
import { type Plan, type Subscription } from './model.ts';
import { subscriptionOf } from './subscription-orders.ts';
import { askRefund } from './transactions.ts';

interface PlanOrder {
	planId: string;
	gateway: string;
	promoId: string;
	activeSubId: string;
}

interface Ending {
	activeSubId: string;
	reason: string;
	comment: string;
	refund: boolean;
}

const names = { basic: 'Piano Lettore', collectionist: 'Piano Collezionista' };
const periods = { month: 'un mese', year: 'un anno' };

function subscriptionView(state: State, subscription: Subscription) {
	const { userId: _, monthsWithCoins: __, planId, changes, ...fields } = subscription;
	const plan = state.plans.find((one) => one._id === planId);
	const next = state.plans.find((one) => one._id === changes?.planId);
	return {
		...fields,
		plan: plan && {
			_id: plan._id,
			type: plan.type,
			renewalPeriod: plan.renewalPeriod,
			price: plan.price
		},
		changes: next && { plan: { type: next.type, renewalPeriod: next.renewalPeriod } }
	};
}

/** Upgrades to the collector's plan start immediately, other changes after the paid period. */
function beginsAtOnce(from: Plan, to: Plan): boolean {
	return (
		from.type === 'basic' &&
		to.type === 'collectionist' &&
		!(from.renewalPeriod === 'year' && to.renewalPeriod === 'month')
	);
}

export const subscriptionRoutes: Routes = (app, state) => {
	const findPlan = (id: string | undefined): Plan =>
		state.plans.find((one) => one._id === id) ?? fail(404, 'SUBSCRIPTION_ERROR.PLAN_NOT_FOUND');
	const priceOf = (plan: Plan, promoId?: string) =>
		plan.promo.find((one) => one._id === promoId)?.price ?? plan.price;
	const titleOf = ({ type, renewalPeriod }: Plan) => `${names[type]}, ${periods[renewalPeriod]}`;
	const ownSubscription = (userId: string, id: string | undefined): Subscription => {
		const own = subscriptionOf(state, userId);
		return own?.active && own._id === id ? own : fail(404, 'SUBSCRIPTION_ERROR.SUB_NOT_FOUND');
	};

	app.get(`${main}/subscription/active`, (request) => {
		const user = requireUser(request);
		receivePayments(state, user._id);
		const own = subscriptionOf(state, user._id);
		return own ? [subscriptionView(state, own)] : [];
	});

	app.get(`${main}/subscription/available`, () => [
		{ name: 'Vorlan Biblioteche', plans: [] },
		{ name: 'Vorlan', plans: state.plans }
	]);

	app.post(`${main}/subscription/buy`, (request) => {
		const user = requireUser(request);
		const { planId, gateway, promoId } = bodyOf<PlanOrder>(request);
		const plan = findPlan(planId);
		const own = subscriptionOf(state, user._id);
		if (own?.active && !own.trial) {
			if (own.autoRenewal || own.planId !== planId) {
				fail(409, 'SUBSCRIPTION_ERROR.SUB_ALREADY_ACTIVE');
			}
			// Only reactivates the automatic renewal, since the current period is already paid.
			own.autoRenewal = true;
			own.gateway = gateway ?? own.gateway;
			return {};
		}
		const order = { kind: 'subscription', planId: plan._id } as const;
		return openCheckout(state, request, gateway, titleOf(plan), priceOf(plan, promoId), order);
	});

	app.post(`${main}/subscription/manage/plan`, (request) => {
		const user = requireUser(request);
		const { planId, activeSubId, promoId } = bodyOf<PlanOrder>(request);
		const own = ownSubscription(user._id, activeSubId);
		const plan = findPlan(planId);
		if (own.planId === plan._id) fail(409, 'SUBSCRIPTION_ERROR.SAME_PLAN');
		if (beginsAtOnce(findPlan(own.planId), plan)) {
			const order = { kind: 'subscription', planId: plan._id } as const;
			const price = priceOf(plan, promoId);
			return openCheckout(state, request, own.gateway, titleOf(plan), price, order);
		}
		own.changes = { planId: plan._id, price: priceOf(plan, promoId) };
		own.autoRenewal = true;
		return {};
	});

	app.post(`${main}/subscription/end`, (request) => {
		const user = requireUser(request);
		const { activeSubId, reason, refund } = bodyOf<Ending>(request);
		const own = ownSubscription(user._id, activeSubId);
		if (refund) {
			const payment = state.transactions.findLast(
				(one) => one.userId === user._id && one.kind === 'subscription' && one.status === 'paid'
			);
			if (!payment) fail(404, 'TRANSACTION_ERROR.TRANSACTION_NOT_FOUND');
			askRefund(payment, reason ?? '');
			own.active = false;
			own.expires = now().toISOString();
		}
		own.autoRenewal = false;
		own.changes = undefined;
	});

	app.post(`${main}/subscription/readWithChecks`, (request) => {
		recordReadings(state, requireUser(request), bodyOf(request));
	});
};
