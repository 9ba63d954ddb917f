import { get } from 'svelte/store';

import { READ_LIMIT_MS, type ApiResult } from '#lib/core/api/request.ts';
import { checkCouponCode, getMyCoupons, refreshWallet } from '#lib/core/api/shop.ts';
import type { Coupon, RedeemCodeResult } from '#lib/core/records.ts';
import { formatWhole } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { returnsWithin } from '#lib/core/network-return.ts';
import { showNotice } from '#lib/core/notice.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { wallet } from '#lib/core/stores.ts';
import { NO_ANSWER, settle } from '../checkout/settle.ts';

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

/** A code that may have counted, with what the user had when that could be seen last. */
let open: { code: string; before: Belongings } | undefined;
// What comes in other ways would be taken for what the code has brought.
for (const topic of ['payment', 'purchase'] as const) subscribe(topic, () => (open = undefined));

/** Redeems a code, and finds out whether one has counted whose answer got lost. */
export async function redeemCode(code: string): Promise<ApiResult<RedeemCodeResult>> {
	if (open?.code !== code) {
		const before = await belongings();
		// Nobody could tell afterwards what it has brought.
		if (!before) return NO_ANSWER;
		open = { code, before };
	}
	const own = open;
	const ending = await settle(await checkCouponCode({ code }), async () => {
		// The network may have gone with the answer, and mostly is back soon.
		await returnsWithin(READ_LIMIT_MS);
		const now = await belongings();
		if (!now) return undefined;
		const found = gain(own.before, now);
		own.before = now;
		return { found };
	});
	// As long as nobody knows, the next try may tell.
	if (ending) open = undefined;
	return ending ?? NO_ANSWER;
}

/** For a screen that has no place for it. */
export function showRedeemResult(result: RedeemCodeResult): void {
	const text = get(t);
	if ('name' in result) return showNotice(text('ctx.coin_packages.code.referral.desc_2'));
	const coins = result.codeType === 'gift_card' ? ` +${formatWhole(result.value)} VovUrid` : '';
	showNotice(text('ctx.coupons.code_redeemed') + coins);
}
