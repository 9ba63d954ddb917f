/**
 * Buys volumes and finds out how it ended, whatever becomes of the shop meanwhile. There is one
 * purchase at a time, and none is sent twice.
 */
import { get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { buyVolumes, getVolumeTransactions, refreshWallet } from '#lib/core/api/shop.ts';
import { refreshUser, syncMirovaleAccount } from '#lib/core/api/users.ts';
import { tell } from '#lib/core/changes.ts';
import type { CoinShopSerie, GiftData, LibraryUserData } from '#lib/core/records.ts';
import { countForStoreReview } from '#lib/core/store-review.ts';
import { user } from '#lib/core/stores.ts';
import { showUserData } from '#lib/comics/serie/own-records.ts';
import { showResult } from '../checkout/purchase-result.ts';
import { tryRepeatedly } from '../checkout/tries.ts';
import { Turn } from '../checkout/turn.svelte.ts';
import { volumesOf } from '../volumes-by-serie.ts';
import { isPaymentFor } from './shop-rules.ts';

interface Purchase {
	seriesList: readonly CoinShopSerie[];
	giftData?: GiftData;
	/** Its `_id`. */
	coupon?: string;
	/** The payments that stood before, as `knownPayments` tells them. */
	before: readonly string[] | undefined;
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

async function send(purchase: Purchase): Promise<Refusal | undefined> {
	const { seriesList, giftData, coupon } = purchase;
	const buyer = get(user)._id ?? '';
	const isHere = () => get(user)._id === buyer;
	const answer = await buyVolumes({
		to: giftData?.vorlanFriendId ?? buyer,
		volumeIds: volumesOf(seriesList).map(({ _id }) => _id),
		coupon
	});
	const bought = !answer.error || (await wasBought(purchase, answer, isHere));
	if (!isHere()) return undefined;
	if (answer.error && !bought && isAnswered(answer)) return answer;

	if (bought) settle(purchase);
	showResult({
		status: bought ? 'success' : 'too-much-waiting',
		gateway: 'stripe',
		isGift: giftData !== undefined
	});
	if (!answer.error && answer.data.mirovale) void syncMirovaleAccount();
	return undefined;
}

/** The service itself has said no, and not a gateway before it, or nobody at all. */
const isAnswered = ({ statusCode, data }: Refusal) =>
	statusCode !== 0 && ![408, 502, 504].includes(statusCode) && !data.startsWith('<');

/**
 * Nothing was bought. Browsers repeat a call whose connection breaks, and the service refuses the second
 * one; and what fails in the service may do so after the payment.
 */
const isPlainNo = ({ data }: Refusal) =>
	data !== 'BUY_VOLUME_ERROR.VOLUMES_ALREADY_BOUGHT' && /^(BUY_VOLUME|COUPON_ERROR)/.test(data);

/** The answer to the purchase may have got lost: the list of payments tells whether it was made. */
async function wasBought(
	purchase: Purchase,
	answer: Refusal,
	isHere: () => boolean
): Promise<boolean> {
	if (isAnswered(answer)) {
		return !isPlainNo(answer) && purchase.before !== undefined && isAmongPayments(purchase);
	}
	const found = await tryRepeatedly(
		FIRST_PAUSE_MS,
		async () => !isHere() || (await isAmongPayments(purchase)) || undefined
	);
	return found ?? false;
}

const latestPayments = () => getVolumeTransactions({ limit: LATEST });

/** By `_id`, to tell a new payment from an earlier one; nothing where they can't be had. */
export async function knownPayments(): Promise<string[] | undefined> {
	const { data, error } = await latestPayments();
	return error ? undefined : data.page.map(({ _id }) => _id);
}

async function isAmongPayments({ seriesList, giftData, before = [] }: Purchase): Promise<boolean> {
	const { data, error } = await latestPayments();
	return (
		!error &&
		data.page.some(
			(one) => !before.includes(one._id) && isPaymentFor(one, seriesList, giftData?.username)
		)
	);
}

/** Shows everywhere at once what has changed. */
function settle({ seriesList, giftData }: Purchase): void {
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
