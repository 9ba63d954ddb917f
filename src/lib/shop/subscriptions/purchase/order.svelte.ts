/** The way from a tap to a changed subscription, which all the screens that sell one share. */
import { goto } from '$app/navigation';
import { page } from '$app/state';
import { get } from 'svelte/store';
import {
	buySubscription,
	changeSubscriptionPlan,
	refreshSubscriptions
} from '#lib/core/api/shop.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { closeAllPopups } from '#lib/core/history/history.ts';
import type {
	PaymentGateway,
	SubscriptionChange,
	SubscriptionPlan,
	UserSubscription
} from '#lib/core/records.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { routes } from '#lib/core/routes.ts';
import { subscriptionChange, userSubscription } from '#lib/core/stores.ts';
import { checkOut, forgetPayment, mustBePaid } from '../../checkout/checkout.ts';
import { sayIfLate } from '../../checkout/say-if-late.ts';
import { settle, settleLater } from '../../checkout/settle.ts';
import { hasTakenPlace } from '../plan-change.ts';
import { promoOf } from '../plan-prices.ts';

type Own = Partial<UserSubscription>;

/** What is open; after a moment without a network it is the same again. */
const whereabouts = () => JSON.stringify(page.state);
let latest = $state.raw<{ from: string }>();

/** An order from what is open is with the service, or its payment page is open. */
export const isOrdering = () => latest?.from === whereabouts();

/**
 * Orders a change, lets the user pay where there is something to pay, and leads to the page that waits
 * until the service shows it. Answers the code of a refusal, which leaves everything as it was. Whoever
 * has gone elsewhere meanwhile stays there, and may order something else in its place.
 */
async function order(
	change: SubscriptionChange,
	send: () => Promise<ApiResult<{ url?: string }>>,
	hasHappened = (own: Own) => hasTakenPlace(change, own)
) {
	if (isOrdering()) return undefined;
	const own = (latest = { from: whereabouts() });
	subscriptionChange.set(change);
	const answer = await checkOut({
		kind: 'subscription',
		order: () => sayIfLate(send()),
		payment: () => change
	});
	const look = () => findChange(hasHappened);
	const ending = answer && (await settle(answer, look));
	// Looking renews what the screens show of the subscription.
	if (answer && !ending) void settleLater(answer, look);
	if (latest !== own) return undefined;
	const isHere = isOrdering();
	if (ending && !ending.error && isHere) {
		await closeAllPopups();
		await goto(routes.subscriptionChecks());
		latest = undefined;
		return undefined;
	}
	latest = undefined;
	subscriptionChange.set({});
	if (isHere) return answer?.data;
	void forgetPayment('subscription');
	void refreshSubscriptions();
	return undefined;
}

async function findChange(hasHappened: (own: Own) => boolean) {
	// Until then the offline page is shown in place of what was ordered from.
	await untilOnline();
	if (!(await refreshSubscriptions())) return undefined;
	return { found: hasHappened(get(userSubscription)) ? {} : undefined };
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
	const change = { from: 'subbed_with_expiration', to: 'same_plan' } as const;
	return order(
		change,
		() => buySubscription({ planId: plan?._id ?? '', gateway: gateway ?? 'stripe' }),
		// A subscription whose plan was changed, e.g. on another device, renews as well.
		(own) => hasTakenPlace(change, own) && !own.changes?.plan && own.plan?._id === plan?._id
	);
}
