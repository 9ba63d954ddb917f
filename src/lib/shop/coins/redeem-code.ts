import { get } from 'svelte/store';

import type { ApiResult } from '#lib/core/api/request.ts';
import { checkCouponCode, getMyCoupons, refreshWallet } from '#lib/core/api/shop.ts';
import type { Coupon, RedeemCodeResult } from '#lib/core/records.ts';
import { formatWhole } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { onChange } from '#lib/core/saving/changes.ts';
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

/** A code that may have counted, with what the user had before. */
let open: { code: string; before: Belongings | undefined } | undefined;
// What comes in other ways would be taken for what the code has brought.
for (const topic of ['payment', 'purchase'] as const) onChange(topic, () => (open = undefined));

/** Redeems a code, and finds out whether one has counted whose answer got lost. */
export async function redeemCode(code: string): Promise<ApiResult<RedeemCodeResult>> {
	if (open?.code !== code) open = { code, before: await belongings() };
	const { before } = open;
	const answer = await checkCouponCode({ code });
	// Browsers repeat a call whose connection breaks, and the service refuses the second one.
	const isUsed = answer.data === 'COUPON_ERROR.CODE_ALREADY_REDEEMED';
	const isOpen = answer.error && (isUsed || !isRefusal(answer));
	const now = isOpen ? await belongings() : undefined;
	const gained = before && now && gain(before, now);
	// As long as nobody knows, the next try may tell.
	if (isOpen && before && !now) return { data: '', error: true, statusCode: 0 };
	if (!isOpen || gained || isUsed) open = undefined;
	return gained ? { data: gained, error: false, statusCode: 200 } : answer;
}

/** For a screen that has no place for it. */
export function tellRedeemed(result: RedeemCodeResult): void {
	const text = get(t);
	if ('name' in result) return showNotice(text('ctx.coin_packages.code.referral.desc_2'));
	const coins = result.codeType === 'gift_card' ? ` +${formatWhole(result.value)} VovUrid` : '';
	showNotice(text('ctx.coupons.code_redeemed') + coins);
}
