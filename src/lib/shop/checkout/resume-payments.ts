import { goto } from '$app/navigation';
import { get } from 'svelte/store';

import { refreshSubscriptions } from '#lib/core/api/shop.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { routes } from '#lib/core/routes.ts';
import { userSubscription } from '#lib/core/stores.ts';
import { findEnd } from '../subscriptions/cancellation/find-end.ts';
import { goesOn } from '../subscriptions/status.ts';
import { deletePayment, pendingPayment } from './checkout.ts';
import { findOutcome, NO_ANSWER } from './find-outcome.ts';

/** True after the first call. Later payments are tracked by the code that starts them. */
let resumed = false;

/** After a restart, finds out the results of payments that were pending. */
export async function resumePayments(): Promise<void> {
	if (resumed) return;
	resumed = true;
	const volumes = await pendingPayment('volumes');
	if (volumes) {
		void import('../coin-shop/purchase.svelte.ts').then((shop) => shop.resumePurchase(volumes));
	}
	const coins = await pendingPayment('coins');
	if (coins) void import('../coins/buy-coins.ts').then(({ resumeCoins }) => resumeCoins(coins));
	// Reported however old it is, because the user continues to pay.
	if (await pendingPayment('cancellation', Infinity)) void reportCancellation();
	const checks = routes.subscriptionChecks();
	if ((await pendingPayment('subscription')) && location.pathname !== checks) await goto(checks);
}

async function reportCancellation(): Promise<void> {
	const ended = await findOutcome(NO_ANSWER, findEnd);
	// If the service doesn't respond, the next start asks again.
	if (!ended && !(await refreshSubscriptions())) return;
	void deletePayment('cancellation');
	if (!ended && goesOn(get(userSubscription)))
		showNotice(get(t)('ctx.subscription.cancel.after_cancel.error'));
}
