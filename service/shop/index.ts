import type { Routes } from '../http.ts';
import { cartRoutes } from './cart.ts';
import { checkoutRoutes } from './checkout.ts';
import { couponRoutes } from './coupons.ts';
import { letTimePass } from './passing-time.ts';
import { purchaseRoutes } from './purchases.ts';
import { referralRoutes } from './referral.ts';
import { seasonRoutes } from './season.ts';
import { subscriptionRoutes } from './subscription.ts';
import { transactionRoutes } from './transactions.ts';
import { walletRoutes } from './wallet.ts';

const areas: Routes[] = [
	walletRoutes,
	cartRoutes,
	couponRoutes,
	purchaseRoutes,
	transactionRoutes,
	checkoutRoutes,
	subscriptionRoutes,
	referralRoutes,
	seasonRoutes
];

export const shopRoutes: Routes = (app, state) => {
	app.addHook('onRequest', async () => letTimePass(state));
	for (const routes of areas) routes(app, state);
};
