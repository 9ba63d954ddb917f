/** The way from a tap to a changed subscription, which all the screens that sell one share. */
import { goto } from '$app/navigation';
import { get } from 'svelte/store';
import {
	buySubscription,
	changeSubscriptionPlan,
	refreshSubscriptions
} from '#lib/core/api/shop.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { closeAllPopups } from '#lib/core/history.ts';
import type {
	PaymentGateway,
	SubscriptionChange,
	SubscriptionPlan,
	UserSubscription
} from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { subscriptionChange, userSubscription } from '#lib/core/stores.ts';
import { isRefusal } from '#lib/core/waiting.ts';
import { checkOut, mustBePaid } from '../../checkout/checkout.ts';
import { Turn } from '../../checkout/turn.svelte.ts';
import { hasTakenPlace } from '../plan-change.ts';
import { promoOf } from '../plan-prices.ts';

type Own = Partial<UserSubscription>;

const turn = new Turn();

/** An order is with the service, or its payment page is open: no other one may begin. */
export const isOrdering = () => turn.taken;

/**
 * Orders a change, lets the user pay where there is something to pay, and leads to the page that waits
 * until the service shows it. Answers the code of a refusal, which leaves everything as it was.
 */
const order = (change: SubscriptionChange, send: () => Promise<ApiResult<{ url?: string }>>) =>
	turn.take(async () => {
		subscriptionChange.set(change);
		const answer = await checkOut({ kind: 'subscription', order: send, payment: () => change });
		const isOrdered = answer && (!answer.error || (!isRefusal(answer) && (await isDone(change))));
		if (isOrdered) {
			await closeAllPopups();
			await goto(routes.subscriptionChecks());
			return undefined;
		}
		subscriptionChange.set({});
		return answer?.data;
	});

/** An answer that got lost may have been a yes. */
async function isDone(change: SubscriptionChange): Promise<boolean> {
	await refreshSubscriptions();
	return hasTakenPlace(change, get(userSubscription));
}

export function buyPlan(plan: SubscriptionPlan, gateway: PaymentGateway) {
	return order({ from: 'not_subbed', to: plan }, () =>
		mustBePaid(buySubscription({ planId: plan._id, gateway, promoId: promoOf(plan)?._id }))
	);
}

export function changePlan(own: Own, plan: SubscriptionPlan) {
	const from = (own.active && own.plan) || 'not_subbed';
	return order({ from, to: plan }, () =>
		changeSubscriptionPlan({
			planId: plan._id,
			activeSubId: own._id ?? '',
			promoId: promoOf(plan)?._id
		})
	);
}

/** Lets a cancelled subscription go on as it was. */
export function reactivate({ plan, gateway }: Own) {
	return order({ from: 'subbed_with_expiration', to: 'same_plan' }, () =>
		buySubscription({ planId: plan?._id ?? '', gateway: gateway ?? 'stripe' })
	);
}
