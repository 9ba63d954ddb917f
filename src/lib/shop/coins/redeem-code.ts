import { get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { checkCouponCode, getMyCoupons, refreshWallet } from '#lib/core/api/shop.ts';
import type { Coupon, RedeemCodeResult } from '#lib/core/records.ts';
import { isRefusal } from '#lib/core/saving/waiting.ts';
import { wallet } from '#lib/core/stores.ts';

/** What codes add to. */
interface Belongings {
	coins: number;
	coupons: Coupon[];
}

/** Nothing where the service doesn't say. */
async function belongings(): Promise<Belongings | undefined> {
	const [isKnown, { data, error }] = await Promise.all([refreshWallet(), getMyCoupons()]);
	return isKnown && !error ? { coins: get(wallet).total, coupons: data } : undefined;
}

/** What a code has brought meanwhile, as the service would have told it. */
function gain(before: Belongings, now: Belongings): RedeemCodeResult | undefined {
	const isNew = ({ _id }: Coupon) => !before.coupons.some((coupon) => coupon._id === _id);
	if (now.coupons.some(isNew)) return { codeType: 'coupon', value: now.coupons };
	const value = now.coins - before.coins;
	return value > 0 ? { codeType: 'gift_card', value } : undefined;
}

/** Redeems codes, and finds out whether one has counted whose answer got lost. */
export class CodeRedemption {
	/** A code that may have counted, with what the user had before. */
	#open: { code: string; before: Belongings | undefined } | undefined;

	async redeem(code: string): Promise<ApiResult<RedeemCodeResult>> {
		if (this.#open?.code !== code) this.#open = { code, before: await belongings() };
		const { before } = this.#open;
		const answer = await checkCouponCode({ code });
		const isClear = !answer.error || isRefusal(answer);
		// Browsers repeat a call whose connection breaks, and the service refuses the second one.
		const isUsed = answer.data === 'COUPON_ERROR.CODE_ALREADY_REDEEMED';
		const now = isClear && !isUsed ? undefined : await belongings();
		const gained = before && now && gain(before, now);
		if (isClear || gained) this.#open = undefined;
		return gained ? { data: gained, error: false, statusCode: 200 } : answer;
	}
}
