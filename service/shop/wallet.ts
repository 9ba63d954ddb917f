import { bodyOf, requireUser } from '../request.ts';
import { fail, main, type Routes } from '../http.ts';
import { openCheckout, receivePayments } from './checkout.ts';
import { totalOf, walletOf } from './money.ts';
import { referralOf } from './referral.ts';

interface PackageOrder {
	packId: string;
	gateway: string;
	referralCode: string;
}

export const walletRoutes: Routes = (app, state) => {
	app.get(`${main}/wallets`, (request) => {
		const user = requireUser(request);
		receivePayments(state, user._id);
		const wallet = walletOf(state, user._id);
		const { balance, bonusCoins } = wallet;
		return { balance, bonusCoins, total: totalOf(wallet) };
	});

	app.get(`${main}/wallets/packages`, () => state.packages);

	app.post(`${main}/wallets/add/balance`, (request) => {
		const user = requireUser(request);
		const { packId = '', gateway, referralCode } = bodyOf<PackageOrder>(request);
		const pack =
			state.packages.find((one) => one._id === packId) ??
			fail(404, 'WALLET_ERROR.PACKAGE_NOT_FOUND');
		if (referralCode) referralOf(state, user, referralCode);
		const order = { kind: 'coins', packId, referralCode } as const;
		return openCheckout(
			state,
			request,
			gateway,
			`${pack.title}: ${pack.amount} VovUrid`,
			pack.price,
			order
		);
	});
};
