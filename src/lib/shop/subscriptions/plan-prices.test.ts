import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import type { SubscriptionPlan } from '#lib/core/records.ts';
import { computeYearlySavings, promoEnd } from './plan-prices.ts';

const now = dayjs('2026-01-10T12:00:00Z');

interface Offer {
	price: number;
	end: dayjs.Dayjs;
}
const plan = (renewalPeriod: 'month' | 'year', price: number, offer?: Offer): SubscriptionPlan => ({
	_id: renewalPeriod,
	type: 'basic',
	renewalPeriod,
	price,
	promo: offer
		? [{ _id: 'promo', price: offer.price, expirationPromo: offer.end.toISOString() }]
		: []
});
const cheap = (end: dayjs.Dayjs) => ({ price: 4.99, end });

test.each<[string, Offer | undefined, Offer | undefined, number]>([
	['no promotion', undefined, undefined, 19.89],
	[
		'a monthly plan on promotion for three months',
		cheap(now.add(2, 'month').add(10, 'day')),
		undefined,
		4.89
	],
	['a monthly plan on promotion until yesterday', cheap(now.subtract(1, 'day')), undefined, 19.89],
	['a monthly plan on promotion for two years', cheap(now.add(2, 'year')), undefined, -40.11],
	['a yearly plan on promotion', undefined, { price: 79.99, end: now.add(1, 'day') }, 39.89]
])('yearly savings with %s', (_, month, year, savings) => {
	const plans = [plan('month', 9.99, month), plan('year', 99.99, year)];
	expect(computeYearlySavings(plans, now)).toBe(savings);
});

test('returns the first end of a current promotion', () => {
	const [over, first, second] = [-1, 2, 3].map((days) => cheap(now.add(days, 'day')));
	const plans = [plan('year', 9, second), plan('month', 9, first), plan('year', 9, over)];
	expect(promoEnd(plans, now)).toBe(first!.end.toISOString());
});
