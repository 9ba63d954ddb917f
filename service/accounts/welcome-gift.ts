/*
 * Tells whether the welcome coins are available, and pays them into the wallet as bonus coins.
 * Both routes look at the account's `welcomed` flag and at the fingerprints in
 * `state.giftedDevices`.
 */
import { bodyOf, currentUser, requireText, requireUser } from '../request.ts';
import { main, type Routes } from '../http.ts';
import { walletOf } from '../shop/money.ts';
import { accountOf } from './sessions.ts';

/** Coins for a new account, once per device. */
const gift = 200;

export const welcomeGiftRoutes: Routes = (app, state) => {
	const isNew = (fingerprint: string) => !state.giftedDevices.includes(fingerprint);

	app.post(`${main}/supplies/check`, (request) => {
		const { fingerprint } = bodyOf<{ fingerprint: string }>(request);
		const user = currentUser(request);
		// Visitors who aren't signed in count as new, so they can be offered the gift too.
		const isFirst = !user || !accountOf(state, user).welcomed;
		return { eligible: isFirst && isNew(requireText(fingerprint, 'fingerprint')), value: gift };
	});

	app.post(`${main}/supplies/retrieve`, (request) => {
		const user = requireUser(request);
		const { fingerprint } = bodyOf<{ fingerprint: string }>(request);
		const device = requireText(fingerprint, 'fingerprint');
		// A refusal is a normal response, not an error. Nothing has changed by this point.
		if (accountOf(state, user).welcomed || !isNew(device)) return { eligible: false, value: gift };
		state.giftedDevices.push(device);
		walletOf(state, user._id).bonusCoins += gift;
		return { eligible: true, value: gift };
	});
};
