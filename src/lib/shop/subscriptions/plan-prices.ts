import dayjs from 'dayjs';
import { currentTime } from '#lib/core/app-return.ts';
import { priceToCoins } from '#lib/core/prices.ts';
import type { SubscriptionPlan } from '#lib/core/records.ts';

type Plans = readonly SubscriptionPlan[];

/** Returns the plan's current promotion. */
export const promoOf = ({ promo }: SubscriptionPlan, now = dayjs(currentTime())) =>
	promo.slice(0, 1).find(({ expirationPromo }) => now.isBefore(expirationPromo));

/** Always with two decimals: "€ 9,90". */
export const formatPlanPrice = (price: number) => `€ ${price.toFixed(2).replace('.', ',')}`;

/** Returns the end of the first promotion that expires. */
export const promoEnd = (plans: Plans, now = dayjs(currentTime())): string | undefined =>
	plans
		.flatMap((plan) => promoOf(plan, now) ?? [])
		.map(({ expirationPromo }) => expirationPromo)
		.sort((a, b) => Date.parse(a) - Date.parse(b))[0];

/** Savings in euros of the yearly plan compared with twelve months. Expects plans of one type. */
export function computeYearlySavings(plans: Plans, now = dayjs(currentTime())): number {
	const month = plans.find(({ renewalPeriod }) => renewalPeriod === 'month');
	const year = plans.find(({ renewalPeriod }) => renewalPeriod === 'year');
	if (!month || !year) return 0;
	const promo = promoOf(month, now);
	const promoMonths = promo
		? Math.min(12, Math.ceil(dayjs(promo.expirationPromo).diff(now, 'month', true)))
		: 0;
	const months =
		promoMonths * priceToCoins(promo?.price ?? 0) + (12 - promoMonths) * priceToCoins(month.price);
	return (months - priceToCoins(promoOf(year, now)?.price ?? year.price)) / 100;
}
