import { get } from 'svelte/store';

import { READ_LIMIT_MS, type ApiResult } from '#lib/core/api/request.ts';
import { checkCouponCode, getMyCoupons, refreshWallet } from '#lib/core/api/shop.ts';
import type { Coupon, RedeemCodeResult } from '#lib/core/records.ts';
import { formatWhole } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { reconnectsWithin } from '#lib/core/network-return.ts';
import { showNotice } from '#lib/core/notice.ts';
import { emit, subscribe } from '#lib/core/saving/events.ts';
import { wallet } from '#lib/core/stores.ts';
import { NO_ANSWER, findOutcome } from '../checkout/find-outcome.ts';

/** The user's coins and coupons, to which a code can add. */
interface Belongings {
	coins: number;
	coupons: Coupon[];
}

/** Loads the user's coins and coupons. Returns undefined if the service doesn't respond. */
async function belongings(): Promise<Belongings | undefined> {
	const [isKnown, { data, error }] = await Promise.all([refreshWallet(), getMyCoupons()]);
	return isKnown && !error ? { coins: get(wallet).total, coupons: data } : undefined;
}

/** Determines what a code has given by comparing wallet and coupons before and after. */
function gain(before: Belongings, now: Belongings): RedeemCodeResult | undefined {
	const isNew = ({ _id }: Coupon) => !before.coupons.some((coupon) => coupon._id === _id);
	if (now.coupons.some(isNew)) return { codeType: 'coupon', value: now.coupons };
	const value = now.coins - before.coins;
	return value > 0 ? { codeType: 'gift_card', value } : undefined;
}

/** Code whose result is unknown, with the wallet and coupons before it was sent. */
let open: { code: string; before: Belongings } | undefined;
// Payments and purchases also change the wallet, so a comparison after them would be wrong.
for (const topic of ['payment', 'purchase'] as const) subscribe(topic, () => (open = undefined));

/** Redeems a code. If the response was lost, determines the result by comparing wallet and coupons. */
export async function redeemCode(code: string): Promise<ApiResult<RedeemCodeResult>> {
	if (open?.code !== code) {
		const before = await belongings();
		// Doesn't send the code, because a lost response couldn't be resolved without the previous wallet and
		// coupons.
		if (!before) return NO_ANSWER;
		open = { code, before };
	}
	const own = open;
	const ending = await findOutcome(await checkCouponCode({ code }), async () => {
		// Waits until a lost connection is restored, which usually doesn't take long.
		await reconnectsWithin(READ_LIMIT_MS);
		const now = await belongings();
		if (!now) return undefined;
		const found = gain(own.before, now);
		own.before = now;
		return { found };
	});
	// `open` is kept if the result is still unknown, so that the next attempt can determine it.
	if (ending) open = undefined;
	if (ending && !ending.error && ending.data.codeType === 'gift_card')
		emit('gift', { coins: ending.data.value });
	return ending ?? NO_ANSWER;
}

/** Displays the result as a notice. */
export function showRedeemResult(result: RedeemCodeResult): void {
	const text = get(t);
	if ('name' in result) return showNotice(text('ctx.coin_packages.code.referral.desc_2'));
	const coins = result.codeType === 'gift_card' ? ` +${formatWhole(result.value)} VovUrid` : '';
	showNotice(text('ctx.coupons.code_redeemed') + coins);
}
