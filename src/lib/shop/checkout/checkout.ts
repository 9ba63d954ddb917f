/**
 * Payments on an external page. A payment is tracked independently of the screen that started it, and
 * stored on the device until the user has seen its result.
 */
import { get, writable } from 'svelte/store';

import { convert } from '#lib/core/api/responses.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isFresh } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { CoinShopSerie, GiftData, SubscriptionChange } from '#lib/core/records.ts';
import { UserFile, readUserFiles } from '#lib/core/saving/user-files.ts';
import { openWindow } from '#lib/platform/browser.ts';
import { NO_ANSWER } from './find-outcome.ts';

/** Data needed to find out the result of each kind of payment, also after a restart. */
export interface Payments {
	volumes: VolumePayment;
	coins: CoinPayment;
	subscription: SubscriptionChange;
	/** Cancellation of the subscription, whose result the user has to know as well. */
	cancellation: true;
}

export interface VolumePayment {
	seriesList: readonly CoinShopSerie[];
	giftData?: GiftData;
	/** IDs of earlier payments. Undefined in files of older app versions. */
	before?: readonly string[];
	/** Whether the user was told that the payment takes longer. */
	isLate?: boolean;
}

export interface CoinPayment {
	/** The payment was successful if the wallet contains at least this many coins. */
	paidFrom: number;
}

interface Checkout<Kind extends keyof Payments> {
	kind: Kind;
	/** Places the order. Returns the URL of the payment page, if there is something to pay. */
	order: () => Promise<ApiResult<{ url?: string }>>;
	/** Called after the order was placed. */
	payment: () => Payments[Kind];
}

type StoredPayment<Kind extends keyof Payments> = { since: number; payment: Payments[Kind] };

/** True while the payment page is open, as far as the app can tell. */
export const isPaymentPageOpen = writable(false);

const WAITING = 'checkout';
/** Payments older than this aren't reported to the user any more. */
const LIFETIME_MS = 60 * 60 * 1000;

/**
 * Places an order and opens the payment page. Resolves when the user has returned from it, whether or not
 * they have paid. Resolves immediately if the order is rejected or free, and with undefined if the user
 * has cancelled before the page was open.
 *
 * Must be called synchronously in a click handler, because browsers block popups otherwise.
 */
export async function checkOut<Kind extends keyof Payments>({
	kind,
	order,
	payment
}: Checkout<Kind>): Promise<ApiResult<{ url?: string }> | undefined> {
	const page = openWindow(`${get(t)('common.loading')}…`);
	isPaymentPageOpen.set(true);
	try {
		const answer = await order();
		if (answer.error || !answer.data.url) {
			page.close();
			return answer;
		}
		await savePayment(kind, payment());
		const visited = await page.visit(answer.data.url);
		if (!visited) void deletePayment(kind);
		return visited ? answer : undefined;
	} catch {
		page.close();
		void deletePayment(kind);
		return NO_ANSWER;
	} finally {
		isPaymentPageOpen.set(false);
	}
}

/** For orders that always cost something: a response without a payment page counts as an error. */
export const requirePayment = (order: Promise<ApiResult<{ url?: string }>>) =>
	convert(order, ({ url }) => {
		if (!url) throw new TypeError('No payment page came.');
		return { url };
	});

/** Stores a payment on the device. Call it before the user can pay. */
export const savePayment = <Kind extends keyof Payments>(kind: Kind, payment: Payments[Kind]) =>
	new UserFile<StoredPayment<Kind>>(WAITING, kind).write({ since: Date.now(), payment });

/** Returns the stored payment whose result the user hasn't seen yet. */
export async function pendingPayment<Kind extends keyof Payments>(
	kind: Kind,
	lifetime = LIFETIME_MS
): Promise<Payments[Kind] | undefined> {
	const stored = (await readUserFiles<StoredPayment<Kind>>(WAITING)).get(kind);
	return stored && isFresh(stored.since, lifetime) ? stored.payment : undefined;
}

/** Call it when the user has seen the result of the payment. */
export const deletePayment = (kind: keyof Payments) => new UserFile(WAITING, kind).delete();
