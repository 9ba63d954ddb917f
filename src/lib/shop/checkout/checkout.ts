/**
 * What is paid, most of it on the service's own page in a window outside the app. It is followed here,
 * whatever becomes of the screen that began it, and kept on the device until the user has seen the answer.
 */
import { get, writable } from 'svelte/store';

import { convert } from '#lib/core/api/responses.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isFresh } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { CoinShopSerie, GiftData, SubscriptionChange } from '#lib/core/records.ts';
import { UserFile, readUserFiles } from '#lib/core/saving/user-files.ts';
import { openWindow } from '#lib/platform/browser.ts';
import { NO_ANSWER } from './settle.ts';

/** By kind of payment: what it takes to find out its answer, also after a restart. */
export interface Payments {
	volumes: VolumePayment;
	coins: CoinPayment;
	subscription: SubscriptionChange;
}

export interface VolumePayment {
	seriesList: readonly CoinShopSerie[];
	giftData?: GiftData;
	/** The payments that stood before, by `_id`; earlier builds may have kept none. */
	before?: readonly string[];
	/** The user has been told that it takes longer. */
	isLate?: boolean;
}

export interface CoinPayment {
	/** The wallet's total from which on the coins must have arrived. */
	paidFrom: number;
}

interface Checkout<Kind extends keyof Payments> {
	kind: Kind;
	/** Answers the address of the payment page, or none when there is nothing to pay. */
	order: () => Promise<ApiResult<{ url?: string }>>;
	/** Asked for once the order stands. */
	payment: () => Payments[Kind];
}

type Kept<Kind extends keyof Payments> = { since: number; payment: Payments[Kind] };

/** Whether the user is on the payment page, as far as the app can tell. */
export const payingOutside = writable(false);

const WAITING = 'checkout';
/** Whoever comes back later finds the coins or the subscription without being told. */
const KEPT_MS = 60 * 60 * 1000;

/**
 * Orders something and lets the user pay for it. Resolves once they are back from the payment page,
 * paid or not: that only the service can tell. A refusal, or an order that costs nothing, is answered
 * at once. Nothing comes back when the user has given up before the page was there: then there is
 * nothing to tell either.
 *
 * To be called within the tap, before anything is waited for.
 */
export async function checkOut<Kind extends keyof Payments>({
	kind,
	order,
	payment
}: Checkout<Kind>): Promise<ApiResult<{ url?: string }> | undefined> {
	const page = openWindow(`${get(t)('common.loading')}…`);
	payingOutside.set(true);
	try {
		const answer = await order();
		if (answer.error || !answer.data.url) {
			page.close();
			return answer;
		}
		await keepPayment(kind, payment());
		const visited = await page.visit(answer.data.url);
		if (!visited) void forgetPayment(kind);
		return visited ? answer : undefined;
	} catch {
		page.close();
		void forgetPayment(kind);
		return NO_ANSWER;
	} finally {
		payingOutside.set(false);
	}
}

/** For what always costs something: an order without a payment page is none. */
export const mustBePaid = (order: Promise<ApiResult<{ url?: string }>>) =>
	convert(order, ({ url }) => {
		if (!url) throw new TypeError('No payment page came.');
		return { url };
	});

/** To be called before anything can be paid. */
export const keepPayment = <Kind extends keyof Payments>(kind: Kind, payment: Payments[Kind]) =>
	new UserFile<Kept<Kind>>(WAITING, kind).write({ since: Date.now(), payment });

/** What the user has gone to pay, as long as they haven't seen the answer. */
export async function paymentUnderWay<Kind extends keyof Payments>(
	kind: Kind
): Promise<Payments[Kind] | undefined> {
	const kept = (await readUserFiles<Kept<Kind>>(WAITING)).get(kind);
	return kept && isFresh(kept.since, KEPT_MS) ? kept.payment : undefined;
}

/** To be called when the user has seen how a payment ended. */
export const forgetPayment = (kind: keyof Payments) => new UserFile(WAITING, kind).delete();
