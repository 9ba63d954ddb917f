/*
 * Sells volumes for coins, either to the payer or as a gift to a friend. The handler checks the
 * receiver, the volumes, ownership, the coupon and the balance before it takes any coins. Then it
 * spends them, uses up the coupon, stores the transaction, unlocks the volumes series by series
 * and tells the people involved. Amounts are counted in coins until they are divided by 100 for
 * the transaction.
 */
import type { User } from '../accounts/model.ts';
import { bodyOf, listOf, requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import { areFriends, notify, record } from '../social/people.ts';
import { findUser, newId, userSummary, type State } from '../state.ts';
import { withCoupon } from './coupons.ts';
import type { Transaction } from './model.ts';
import { coinsOf, isForSale, spend, totalOf, walletOf } from './money.ts';
import { owns, removeFromCart, unlock } from './ownership.ts';

interface Purchase {
	/** ID of the user who receives the volumes. */
	to: string;
	volumeIds: string[];
	coupon: string;
}

/** Returns the volumes with their series, in the order of the catalogue. */
function findVolumes(state: State, ids: Set<string>) {
	return state.series.flatMap((serie) =>
		serie.volumes.filter(({ _id }) => ids.has(_id)).map((volume) => ({ serie, volume }))
	);
}

function receiverOf(state: State, payer: User, to: string | undefined): User {
	const receiver = to ? findUser(state, to) : payer;
	// For a purchase without a receiver, or with the payer as receiver, the payer object itself
	// comes back. The route and tell compare the two by identity to recognise a gift.
	if (receiver === payer) return payer;
	if (!receiver?.giftsEnabled || !areFriends(state, payer._id, receiver._id)) {
		return fail(403, 'BUY_VOLUME.CANNOT_GIFT_VOLUMES_TO_THIS_USER');
	}
	return receiver;
}

export const purchaseRoutes: Routes = (app, state) => {
	app.post(`${main}/payments/buy/volumes`, (request) => {
		const payer = requireUser(request);
		const body = bodyOf<Purchase>(request);
		const receiver = receiverOf(state, payer, body.to);
		const gift = receiver !== payer;
		// A set counts repeated IDs once, so a difference in length below means an unknown ID:
		// three IDs with one unknown find two volumes and give a 404.
		const ids = new Set(listOf(body.volumeIds));
		const wanted = findVolumes(state, ids);
		if (!ids.size || wanted.length !== ids.size) fail(404, 'BUY_VOLUME_ERROR.VOLUME_NOT_FOUND');

		// Ownership is checked for the receiver, not the payer, so users can give away volumes
		// that they own themselves.
		const bought = wanted.filter(({ serie, volume }) =>
			owns(state, receiver._id, serie.pathName, volume.number)
		);
		const closed = wanted.filter(({ volume }) => !isForSale(volume));
		if (bought.length || closed.length) {
			// A single owned or unsellable volume refuses the whole purchase, and the error names
			// all of them by ID.
			fail(409, 'BUY_VOLUME_ERROR.VOLUMES_ALREADY_BOUGHT', {
				volumeIdsAlreadyBought: bought.map(({ volume }) => volume._id),
				volumeIdsNotPurchasable: closed.map(({ volume }) => volume._id)
			});
		}

		// Several wanted volumes can share a series. The set works by identity because findVolumes
		// hands out the same serie object for each of them.
		const series = [...new Set(wanted.map(({ serie }) => serie))];
		let total = wanted.reduce((sum, { volume }) => sum + coinsOf(volume), 0);
		if (body.coupon) {
			// The coupon must belong to the payer, also when the volumes are a gift.
			const coupon =
				state.coupons.find((one) => one._id === body.coupon && one.userId === payer._id) ??
				fail(404, 'COUPON_ERROR.COUPON_NOT_FOUND');
			total = withCoupon(coupon, { total, volumes: wanted.length, series, gift });
		}
		const wallet = walletOf(state, payer._id);
		// Bonus coins count towards the price. This check must come before spend, which has no
		// limit of its own: 500 coins from 100 bonus and a balance of 300 would leave -100.
		if (totalOf(wallet) < total) fail(402, 'BUY_VOLUME.LOW_BALANCE');

		// A refund has to return both kinds of coins separately, so the bonus share is kept in the
		// transaction: 690 coins with 100 bonus coins available give a bonusSpent of 100.
		const bonusSpent = spend(wallet, total);
		state.coupons = state.coupons.filter((one) => one._id !== body.coupon);
		// Each volume is listed at its price before the coupon, while total is what was paid, so
		// the two can differ.
		const transaction: Transaction = {
			_id: newId(state),
			kind: 'volumes',
			userId: payer._id,
			receiverId: receiver._id,
			date: now().toISOString(),
			status: 'paid',
			gateway: 'coin',
			total: total / 100,
			volumes: wanted.map(({ serie, volume }) => ({
				pathName: serie.pathName,
				number: volume.number,
				price: coinsOf(volume) / 100
			})),
			office: { bonusSpent }
		};
		state.transactions.push(transaction);
		for (const serie of series) {
			const numbers = wanted
				.filter((one) => one.serie === serie)
				.map(({ volume }) => volume.number);
			unlock(state, receiver, serie, numbers);
			// unlock clears the receiver's cart only, but the payer may have had the gift in their
			// own cart.
			if (gift) removeFromCart(state, payer._id, serie.pathName, numbers);
		}
		tell(state, payer, receiver, transaction);
		const mirovale = series.some(({ editors }) =>
			editors.some(({ editor }) => editor.name === 'Mirovale')
		);
		return { tx: transaction._id, mirovale };
	});
};

function tell(state: State, payer: User, receiver: User, transaction: Transaction): void {
	// The transaction has one entry per volume, so paths are reduced to one per series.
	const paths = [...new Set(transaction.volumes?.map(({ pathName }) => pathName))];
	const series = state.series
		.filter(({ pathName }) => paths.includes(pathName))
		.map(({ pathName, coverImage }) => ({ pathName, coverImage }));
	const count = transaction.volumes?.length ?? 0;
	const volumes = count === 1 ? 'un volume' : `${count} volumi`;
	const entry = { series: paths, transaction: transaction._id };
	// A purchase for oneself leaves one notification and one record, a gift one of each for both
	// users.
	if (payer === receiver) {
		const text = `Hai ${volumes} in più. Buona lettura!`;
		notify(state, payer._id, 'buy', 'Acquisto completato', text, { series });
		record(state, payer._id, 'purchase', { ...entry, description: 'purchase' });
		return;
	}
	notify(state, receiver._id, 'gift_received', payer.username, `Ti ha regalato ${volumes}!`, {
		user: userSummary(payer),
		series,
		transaction: { _id: transaction._id }
	});
	const text = `${receiver.username} ha ricevuto ${volumes}.`;
	notify(state, payer._id, 'gift_sent', 'Regalo inviato', text, { user: userSummary(receiver) });
	record(state, payer._id, 'gift', { ...entry, description: 'giftSent', user: receiver._id });
	record(state, receiver._id, 'gift', { ...entry, description: 'giftReceived', user: payer._id });
}
