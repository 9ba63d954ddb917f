/**
 * Buys volumes and finds out how it ended, whatever becomes of the shop meanwhile. There is one
 * purchase at a time, and none is sent twice.
 */
import { get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { buyVolumes, getVolumeTransactions, refreshWallet } from '#lib/core/api/shop.ts';
import { refreshUser, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { tell } from '#lib/core/saving/changes.ts';
import type { LibraryUserData } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { user } from '#lib/core/stores.ts';
import { showUserData } from '#lib/comics/serie/own-records.ts';
import { forgetPayment, keepPayment, type VolumePayment } from '../checkout/checkout.ts';
import { showResult } from '../checkout/purchase-result.ts';
import { sayIfLate } from '../checkout/say-if-late.ts';
import { tryRepeatedly } from '../checkout/tries.ts';
import { Turn } from '../checkout/turn.svelte.ts';
import { volumesOf } from '../volumes-by-serie.ts';
import { isPaymentFor } from './shop-rules.ts';

interface Purchase extends VolumePayment {
	/** Its `_id`. */
	coupon?: string;
}

type Refusal = Extract<ApiResult, { error: true }>;

const FIRST_PAUSE_MS = 500;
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
	turn.take(async () => {
		conclude(payment, await turnsUp(payment));
		void forgetPayment('volumes');
	});

async function send({ coupon, ...payment }: Purchase): Promise<Refusal | undefined> {
	const { seriesList, giftData } = payment;
	const buyer = get(user)._id ?? '';
	const isHere = () => get(user)._id === buyer;
	const order = {
		to: giftData?.vorlanFriendId ?? buyer,
		volumeIds: volumesOf(seriesList).map(({ _id }) => _id),
		coupon
	};
	await keepPayment('volumes', payment);
	const answer = await sayIfLate(buyVolumes(order));
	const bought = !answer.error || (await wasBought(payment, answer, isHere));
	if (!isHere()) return undefined;
	void forgetPayment('volumes');
	if (answer.error && !bought && isAnswered(answer)) return answer;
	conclude(payment, bought);
	if (!answer.error && answer.data.mirovale) void syncMirovaleAccount();
	return undefined;
}

function conclude(payment: VolumePayment, bought: boolean): void {
	if (bought) settle(payment);
	showResult({
		status: bought ? 'success' : 'too-much-waiting',
		gateway: 'stripe',
		isGift: payment.giftData !== undefined
	});
}

/** The service itself has said no, and not a gateway before it, or nobody at all. */
const isAnswered = ({ statusCode, data }: Refusal) =>
	statusCode !== 0 && ![408, 502, 504].includes(statusCode) && !data.startsWith('<');

/**
 * The answer to the purchase may have got lost: the list of payments tells whether it was made. So may a
 * refusal be that of a second call, with the volumes, the coupon or the coins gone by then: browsers repeat
 * one whose connection breaks.
 */
async function wasBought(
	payment: VolumePayment,
	answer: Refusal,
	isHere: () => boolean
): Promise<boolean> {
	if (!isAnswered(answer)) return turnsUp(payment, isHere);
	return payment.before !== undefined && isAmongPayments(payment);
}

async function turnsUp(payment: VolumePayment, isHere = () => true): Promise<boolean> {
	const found = await tryRepeatedly(
		FIRST_PAUSE_MS,
		async () => !isHere() || (await isAmongPayments(payment)) || undefined
	);
	return found ?? false;
}

const latestPayments = () => getVolumeTransactions({ limit: LATEST });

/** By `_id`, to tell a new payment from an earlier one; nothing where they can't be had. */
export async function knownPayments(): Promise<string[] | undefined> {
	const { data, error } = await latestPayments();
	return error ? undefined : data.page.map(({ _id }) => _id);
}

async function isAmongPayments(payment: VolumePayment): Promise<boolean> {
	const { seriesList, giftData, before = [] } = payment;
	const { data, error } = await latestPayments();
	return (
		!error &&
		data.page.some(
			(one) => !before.includes(one._id) && isPaymentFor(one, seriesList, giftData?.username)
		)
	);
}

/** Shows everywhere at once what has changed. */
function settle({ seriesList, giftData }: VolumePayment): void {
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
	return {
		...data,
		purchased: [...purchased, ...volumes.map((volume) => ({ volume }))],
		wishlist: {
			...wishlist,
			digital: wishlist?.digital?.filter((number) => !volumes.includes(number))
		}
	};
}
