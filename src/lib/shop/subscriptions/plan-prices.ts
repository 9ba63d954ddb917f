import dayjs from 'dayjs';
import { priceToCoins } from '#lib/core/prices.ts';
import type { SubscriptionPlan } from '#lib/core/records.ts';

type Plans = readonly SubscriptionPlan[];

/** The promotion that counts for whoever buys now. */
export const promoOf = ({ promo }: SubscriptionPlan, now = dayjs()) =>
	promo.slice(0, 1).find(({ expirationPromo }) => now.isBefore(expirationPromo));

/** Always with its hundredths: "€ 9,90". */
export const formatPlanPrice = (price: number) => `€ ${price.toFixed(2).replace('.', ',')}`;

/** When the first promotion among the plans ends. */
export const promoEnd = (plans: Plans, now = dayjs()): string | undefined =>
	plans
		.flatMap((plan) => promoOf(plan, now) ?? [])
		.map(({ expirationPromo }) => expirationPromo)
		.sort((a, b) => Date.parse(a) - Date.parse(b))[0];

/** What a year costs less than twelve single months, in euro. Takes the plans of one type. */
export function computeYearlySavings(plans: Plans, now = dayjs()): number {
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
