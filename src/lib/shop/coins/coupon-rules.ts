import { formatWhole } from '#lib/core/helpers.ts';
import type { Lookup } from '#lib/core/i18n/i18n.ts';
import { afterDiscount } from '#lib/core/prices.ts';
import type { CoinShopSerie, Coupon } from '#lib/core/records.ts';

/** Purchase to which a coupon is applied. */
export interface CouponPurchase {
	seriesList: readonly CoinShopSerie[];
	/** Price in coins without coupon. */
	totalPrice: number;
	isGift: boolean;
}

/** Returns the remaining price. */
export function applyCouponToTotal(total: number, { specifications }: Coupon): number {
	const { credit = 0, discount = 0 } = specifications;
	return credit > 0 ? Math.max(0, total - credit) : afterDiscount(total, discount);
}

/** Returns why a coupon doesn't apply, as translation key with parameters; undefined if it does. */
export function checkCouponEligibility(
	{ specifications }: Coupon,
	{ seriesList, totalPrice, isGift }: CouponPurchase
): Parameters<Lookup> | undefined {
	const {
		typeCoupon,
		minVolumesToPurchase = 0,
		minAmountToPurchase = 0,
		specificSeries = [],
		specificEditor = []
	} = specifications;
	const volumes = seriesList.reduce((sum, serie) => sum + serie.volumes.length, 0);
	if (volumes < minVolumesToPurchase) {
		return ['ctx.coupons.min_volumes_not_reached', { volumes: minVolumesToPurchase }];
	}
	if (totalPrice < minAmountToPurchase) {
		return ['ctx.coupons.min_amount_not_reached', { amount: formatWhole(minAmountToPurchase) }];
	}
	const paths = specificSeries.map(({ pathName }) => pathName);
	const editors = specificEditor.map(({ name }) => name);
	const fits =
		seriesList.every(
			({ pathName, editor }) => isAmong(paths, [pathName]) && isAmong(editors, editor)
		) && !(isGift && typeCoupon === 'onlyPersonalUse');
	return fits ? undefined : ['ctx.coupons.invalid_coupon'];
}

/** An empty list means no restriction. */
const isAmong = (allowed: string[], names: string[]) =>
	allowed.length === 0 || names.every((name) => allowed.includes(name));
