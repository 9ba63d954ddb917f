/** Orders and changes of the subscription, shared by all screens that sell it. */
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
import { showGenericError } from '#lib/core/notice.ts';
import { routes } from '#lib/core/routes.ts';
import { subscriptionChange, userSubscription } from '#lib/core/stores.ts';
import { checkOut, deletePayment, requirePayment } from '../../checkout/checkout.ts';
import { noticeIfSlow } from '../../checkout/notice-if-slow.ts';
import { findOutcome, findOutcomeLater } from '../../checkout/find-outcome.ts';
import { hasTakenPlace } from '../plan-change.ts';
import { promoOf } from '../plan-prices.ts';

type Own = Partial<UserSubscription>;

/**
 * Identifies the open popups. Unlike a history entry, it is the same after the offline page was
 * displayed.
 */
const whereabouts = () => JSON.stringify(page.state);
let latest = $state.raw<{ from: string }>();

/** Whether an order from the current popups is pending, or its payment page is open. */
export const isOrdering = () => latest?.from === whereabouts();

/**
 * Places an order, opens the payment page if necessary, and then the page that waits for the service's
 * confirmation. Returns the error code if the order is rejected. If the user has left the popups in the
 * meantime, nothing is opened, and a rejection is shown as a notice.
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
		order: () => noticeIfSlow(send()),
		payment: () => change
	});
	const look = () => findChange(hasHappened);
	const ending = answer && (await findOutcome(answer, look));
	// Continues in the background. `look` also updates the subscription that screens display.
	if (answer && !ending) void findOutcomeLater(answer, look);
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
	if (ending?.error) showGenericError();
	void deletePayment('subscription');
	void refreshSubscriptions();
	return undefined;
}

async function findChange(hasHappened: (own: Own) => boolean) {
	// The subscriptions can't be loaded while the device is offline.
	await untilOnline();
	if (!(await refreshSubscriptions())) return undefined;
	return { found: hasHappened(get(userSubscription)) ? {} : undefined };
}

export function buyPlan(plan: SubscriptionPlan, gateway: PaymentGateway) {
	return order({ from: 'not_subbed', to: plan }, () =>
		requirePayment(buySubscription({ planId: plan._id, gateway, promoId: promoOf(plan)?._id }))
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

/** Reactivates a cancelled subscription with the same plan. */
export function reactivate({ plan, gateway }: Own) {
	const change = { from: 'subbed_with_expiration', to: 'same_plan' } as const;
	return order(
		change,
		() => buySubscription({ planId: plan?._id ?? '', gateway: gateway ?? 'stripe' }),
		// Also compares the plan: if it was changed, e.g. on another device, the subscription renews as well.
		(own) => hasTakenPlace(change, own) && !own.changes?.plan && own.plan?._id === plan?._id
	);
}
