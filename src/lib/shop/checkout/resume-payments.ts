import { goto } from '$app/navigation';

import { routes } from '#lib/core/routes.ts';
import { pendingPayment } from './checkout.ts';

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
	const checks = routes.subscriptionChecks();
	if ((await pendingPayment('subscription')) && location.pathname !== checks) await goto(checks);
}
