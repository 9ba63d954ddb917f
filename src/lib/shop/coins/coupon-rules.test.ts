import { expect, test } from 'vitest';
import type { CoinShopSerie, Coupon } from '#lib/core/records.ts';
import { applyCouponToTotal, checkCouponEligibility } from './coupon-rules.ts';

type Rules = Coupon['specifications'];
const coupon = (specifications: Rules): Coupon => ({ _id: '', expirationDate: '', specifications });

test.each<[Rules, number, number]>([
	[{ discount: 0.2 }, 749, 600],
	[{ discount: 0.15 }, 499, 425],
	// 100 * 0.57 is 56.99… as a floating-point number.
	[{ discount: 0.57 }, 100, 43],
	[{ credit: 300 }, 749, 449],
	[{ credit: 800 }, 749, 0],
	[{ credit: 100, discount: 0.5 }, 749, 649],
	[{ credit: 0, discount: 0.5 }, 100, 50]
])('%o reduces %i coins to %i', (rules, total, left) => {
	expect(applyCouponToTotal(total, coupon(rules))).toBe(left);
});

const serie = (pathName: string, editor: string[], volumes = 1) =>
	({ pathName, editor, volumes: Array(volumes).fill({}) }) as CoinShopSerie;
const moon = serie('luna-storta', ['Hoshimori'], 2);
const granny = serie('nonna-dinamite', ['Hoshimori', 'Tuonoblu']);

const onlyMoon = { specificSeries: [{ pathName: 'luna-storta', titleIT: 'Luna storta' }] };
const onlyHoshimori = { specificEditor: [{ name: 'Hoshimori' }] };
const personal = { typeCoupon: 'onlyPersonalUse' };

test.each<[Rules, CoinShopSerie[], isGift: boolean, problem: string | undefined]>([
	[{ minVolumesToPurchase: 0, specificSeries: [] }, [moon], true, undefined],
	[{ minVolumesToPurchase: 3 }, [moon], false, 'min_volumes_not_reached'],
	[{ minVolumesToPurchase: 3 }, [moon, granny], false, undefined],
	[{ minAmountToPurchase: 1000 }, [moon], false, 'min_amount_not_reached'],
	[{ minAmountToPurchase: 749 }, [moon], false, undefined],
	[{ minVolumesToPurchase: 3, ...personal }, [moon], true, 'min_volumes_not_reached'],
	[onlyMoon, [moon], false, undefined],
	[onlyMoon, [moon, granny], false, 'invalid_coupon'],
	[onlyHoshimori, [moon], false, undefined],
	[onlyHoshimori, [moon, granny], false, 'invalid_coupon'],
	[personal, [moon], false, undefined],
	[personal, [moon], true, 'invalid_coupon']
])('checks the coupon %j for %j, as a gift: %s', (rules, seriesList, isGift, problem) => {
	const purchase = { seriesList, totalPrice: 749, isGift };
	const [key] = checkCouponEligibility(coupon(rules), purchase) ?? [];
	expect(key).toBe(problem && `ctx.coupons.${problem}`);
});
