/**
 * Buys volumes and determines the result, even if the coin shop is closed. Only one purchase runs at a
 * time, and none is sent twice.
 */
import { get } from 'svelte/store';

import type { ApiResult, Failure } from '#lib/core/api/request.ts';
import { buyVolumes, getVolumeTransactions, refreshWallet } from '#lib/core/api/shop.ts';
import { refreshUser, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { emit } from '#lib/core/saving/events.ts';
import type { LibraryUserData, PurchaseTransactionResult, Transaction } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { user } from '#lib/core/stores.ts';
import { showUserData } from '#lib/comics/serie/user-records.ts';
import { deletePayment, savePayment, type VolumePayment } from '../checkout/checkout.ts';
import { correctResult, showResult } from '../checkout/purchase-result.ts';
import { noticeIfSlow } from '../checkout/notice-if-slow.ts';
import { NO_ANSWER, findOutcome, findOutcomeLater } from '../checkout/find-outcome.ts';
import { Mutex } from '../checkout/mutex.svelte.ts';
import { volumesOf } from '../volumes-by-serie.ts';
import { isPaymentFor } from './shop-rules.ts';

interface Purchase extends VolumePayment {
	/** `_id` of the coupon. */
	coupon?: string;
}

const LATEST = 12;

const mutex = new Mutex();

/** Whether a purchase is pending, possibly one of a closed shop. */
export const isBuying = () => mutex.locked;

/** Sends a purchase and displays its result. Returns errors that the user can correct in the shop. */
export const buyShopVolumes = (purchase: Purchase) => mutex.runUnlessLocked(() => send(purchase));

/** Determines the result of a purchase after a restart, because its response was lost. */
export const resumePurchase = (payment: VolumePayment) =>
	mutex.runUnlessLocked(() => conclude(payment, NO_ANSWER));

async function send({ coupon, ...payment }: Purchase): Promise<Failure | undefined> {
	const { seriesList, giftData } = payment;
	const order = {
		to: giftData?.vorlanFriendId ?? get(user)._id ?? '',
		volumeIds: volumesOf(seriesList).map(({ _id }) => _id),
		coupon
	};
	await savePayment('volumes', payment);
	const answer = await noticeIfSlow(buyVolumes(order));
	if (!answer.error && answer.data.mirovale) void syncMirovaleAccount();
	return conclude(payment, answer);
}

async function conclude(payment: VolumePayment, answer: ApiResult): Promise<Failure | undefined> {
	const ending = await findOutcome(answer, () => findPayment(payment));
	if (!ending) return void followLate(payment, answer);
	void deletePayment('volumes');
	openSince = undefined;
	if (ending.error) return ending;
	showBought(payment);
	showResult(resultOf(payment, 'success'));
	return undefined;
}

/** Tells the user that the result isn't known yet, and updates the message later. */
async function followLate(payment: VolumePayment, answer: ApiResult): Promise<void> {
	const told = resultOf(payment, 'too-much-waiting');
	if (!payment.isLate) showResult(told);
	// Stored for the next start, which may have to determine the result.
	void savePayment('volumes', { ...payment, isLate: true });
	openSince ??= payment.before;
	const ending = await findOutcomeLater(answer, () => findPayment(payment));
	openSince = undefined;
	// While another purchase is running, the stored payment belongs to that one.
	if (!isBuying()) void deletePayment('volumes');
	if (!ending) return;
	if (!ending.error) showBought(payment);
	correctResult(told, ending.error ? 'failure' : 'success');
}

const resultOf = (
	{ giftData }: VolumePayment,
	status: PurchaseTransactionResult['status']
): PurchaseTransactionResult => ({ status, gateway: 'stripe', isGift: giftData !== undefined });

const latestPayments = () => getVolumeTransactions({ limit: LATEST });

/** IDs of payments before a purchase whose result is still unknown. */
let openSince: readonly string[] | undefined;

/** Returns the IDs of the latest payments, to recognise a new one. Undefined if they can't be loaded. */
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

/** Updates all affected records after a purchase. */
function showBought({ seriesList, giftData }: VolumePayment): void {
	const bought = giftData ? [] : seriesList;
	for (const { pathName, volumes } of bought) {
		const numbers = volumes.map(({ number }) => number);
		showUserData(pathName, (data) => withBought(data, numbers)).confirm();
	}
	emit('purchase', { pathNames: bought.map(({ pathName }) => pathName) });
	void refreshWallet();
	// Users can only give gifts after their first purchase, so the account's permissions are reloaded.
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
