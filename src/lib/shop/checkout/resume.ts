import { goto } from '$app/navigation';

import { routes } from '#lib/core/routes.ts';
import { paymentUnderWay } from './checkout.ts';

/** What is paid from now on is followed from where it begins. */
let resumed = false;

/** Leads to the answer of a payment over which the app was closed or loaded anew. */
export async function resumePayments(): Promise<void> {
	if (resumed) return;
	resumed = true;
	const volumes = await paymentUnderWay('volumes');
	if (volumes) {
		void import('../coin-shop/purchase.svelte.ts').then((shop) => shop.resumePurchase(volumes));
	}
	const coins = await paymentUnderWay('coins');
	if (coins) void import('../coins/buy-coins.ts').then(({ resumeCoins }) => resumeCoins(coins));
	const checks = routes.subscriptionChecks();
	if ((await paymentUnderWay('subscription')) && location.pathname !== checks) await goto(checks);
}
