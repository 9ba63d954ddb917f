/**
 * Buys volumes and finds out how it ended, whatever becomes of the shop meanwhile. There is one
 * purchase at a time, and none is sent twice.
 */
import { get } from 'svelte/store';

import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { buyVolumes, getVolumeTransactions, refreshWallet } from '#lib/core/api/shop.ts';
import { refreshUser, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { loadPopup } from '#lib/core/history/popups.ts';
import { tell } from '#lib/core/saving/changes.ts';
import type { LibraryUserData, PurchaseTransactionResult, Transaction } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { user } from '#lib/core/stores.ts';
import { showUserData } from '#lib/comics/serie/own-records.ts';
import { forgetPayment, keepPayment, type VolumePayment } from '../checkout/checkout.ts';
import { correctResult, showResult } from '../checkout/purchase-result.ts';
import { sayIfLate } from '../checkout/say-if-late.ts';
import { NO_ANSWER, settle, settleLater } from '../checkout/settle.ts';
import { Turn } from '../checkout/turn.svelte.ts';
import { volumesOf } from '../volumes-by-serie.ts';
import { isPaymentFor } from './shop-rules.ts';

interface Purchase extends VolumePayment {
	/** Its `_id`. */
	coupon?: string;
}

const LATEST = 12;

const turn = new Turn();

/** A purchase is under way, perhaps one of a shop that was closed since. */
export const isBuying = () => turn.taken;

/**
 * Sends the purchase and shows the result, a refusal excepted, which is answered: the shop knows what
 * to do about it.
 */
export const buyShopVolumes = (purchase: Purchase) => turn.take(() => send(purchase));

/** For a purchase over which the app was closed or loaded anew: its answer never came. */
export const resumePurchase = (payment: VolumePayment) =>
	turn.take(() => conclude(payment, NO_ANSWER));

async function send({ coupon, ...payment }: Purchase): Promise<Failure | undefined> {
	const { seriesList, giftData } = payment;
	const order = {
		to: giftData?.vorlanFriendId ?? get(user)._id ?? '',
		volumeIds: volumesOf(seriesList).map(({ _id }) => _id),
		coupon
	};
	// The network may be gone when there is something to tell.
	void loadPopup('PurchaseResultPopup').catch(() => {});
	await keepPayment('volumes', payment);
	const answer = await sayIfLate(buyVolumes(order));
	if (!answer.error && answer.data.mirovale) void syncMirovaleAccount();
	return conclude(payment, answer);
}

async function conclude(payment: VolumePayment, answer: ApiResult): Promise<Failure | undefined> {
	const ending = await settle(answer, () => findPayment(payment));
	if (!ending) return void followLate(payment, answer);
	void forgetPayment('volumes');
	openSince = undefined;
	if (ending.error) return ending;
	showBought(payment);
	showResult(resultOf(payment, 'success'));
	return undefined;
}

/** Says that nobody knows yet, and puts that right as soon as somebody does. */
async function followLate(payment: VolumePayment, answer: ApiResult): Promise<void> {
	const told = resultOf(payment, 'too-much-waiting');
	if (!payment.isLate) showResult(told);
	// The next start may have to find out.
	void keepPayment('volumes', { ...payment, isLate: true });
	openSince ??= payment.before;
	const ending = await settleLater(answer, () => findPayment(payment));
	openSince = undefined;
	// What is kept during another purchase is that one.
	if (!isBuying()) void forgetPayment('volumes');
	if (!ending) return;
	if (!ending.error) showBought(payment);
	correctResult(told, ending.error ? 'failure' : 'success');
}

const resultOf = (
	{ giftData }: VolumePayment,
	status: PurchaseTransactionResult['status']
): PurchaseTransactionResult => ({ status, gateway: 'stripe', isGift: giftData !== undefined });

const latestPayments = () => getVolumeTransactions({ limit: LATEST });

/** What was known before a purchase whose end nobody knows yet: the next try may tell. */
let openSince: readonly string[] | undefined;

/** By `_id`, to tell a new payment from an earlier one; nothing where they can't be had. */
export async function knownPayments(): Promise<readonly string[] | undefined> {
	const { data, error } = await latestPayments();
	return error ? undefined : (openSince ?? data.page.map(({ _id }) => _id));
}

async function findPayment({ seriesList, giftData, before = [] }: VolumePayment) {
	const { data, error } = await latestPayments();
	if (error) return undefined;
	const isIt = (one: Transaction) =>
		!before.includes(one._id) && isPaymentFor(one, seriesList, giftData?.username);
	return { found: data.page.find(isIt) };
}

/** Shows everywhere at once what has changed. */
function showBought({ seriesList, giftData }: VolumePayment): void {
	const bought = giftData ? [] : seriesList;
	for (const { pathName, volumes } of bought) {
		const numbers = volumes.map(({ number }) => number);
		showUserData(pathName, (data) => withBought(data, numbers)).keep();
	}
	tell('purchase', { pathNames: bought.map(({ pathName }) => pathName) });
	void refreshWallet();
	// The first purchase may allow them.
	if (!get(user).giftsEnabled) void refreshUser();
	countForStoreReview({ volumeBought: true });
}

function withBought(
	{ purchased = [], wishlist, ...data }: LibraryUserData,
	volumes: readonly number[]
): LibraryUserData {
	const others = purchased.filter(({ volume }) => !volumes.includes(volume));
	return {
		...data,
		purchased: [...others, ...volumes.map((volume) => ({ volume }))],
		wishlist: {
			...wishlist,
			digital: wishlist?.digital?.filter((number) => !volumes.includes(number))
		}
	};
}
