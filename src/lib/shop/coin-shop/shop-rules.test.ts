import { expect, test } from 'vitest';
import type { CoinShopSerie, Transaction } from '#lib/core/records.ts';
import { isPaymentFor, withOffers } from './shop-rules.ts';

const serie = (pathName: string, ...numbers: number[]) =>
	({
		pathName,
		titleIT: `Titolo di ${pathName}`,
		volumes: numbers.map((number) => ({ number, price: { price: 5 } }))
	}) as CoinShopSerie;
const moon = serie('luna-storta', 1, 2);
const granny = serie('nonna-dinamite', 1);

test('updates prices and availability', () => {
	const latest = [{ number: 2, purchasable: false, price: { price: 5, salePrice: 4 } }];
	const [changed, other] = withOffers([moon, granny], 'luna-storta', latest as never);
	expect(changed?.volumes).toEqual([moon.volumes[0], latest[0]]);
	expect(other).toEqual(granny);
});

const paid = { status: 'paid', series: [moon, granny] };
/** Receipts of the service name the series by their titles. */
const titled = (...series: CoinShopSerie[]) => ({
	...paid,
	series: series.map(({ titleIT, volumes }) => ({ title: { it: titleIT }, volumes }))
});
const gift = { ...paid, gift: true, receiver: { username: 'marta' } };

test.each<[what: string, payment: object, friend: string | undefined, expected: boolean]>([
	['the same volumes', paid, undefined, true],
	['the same volumes, without path names', titled(moon, granny), undefined, true],
	['another title, without path names', titled(serie('a', 1, 2), granny), undefined, false],
	['a missing series', { ...paid, series: [moon] }, undefined, false],
	['volumes of another series', { ...paid, series: [serie('a', 1, 2), granny] }, undefined, false],
	['a refunded payment', { ...paid, status: 'refunded' }, undefined, false],
	['a gift, for a purchase that isn’t a gift', gift, undefined, false],
	['a gift to the same friend', gift, 'marta', true],
	['a gift to another friend', gift, 'kenji', false],
	['a payment without a gift, for a gift purchase', paid, 'marta', false],
	['a payment for coins', { status: 'paid' }, undefined, false]
])('matches payments to a purchase: %s', (_, payment, friend, expected) => {
	expect(isPaymentFor(payment as Transaction, [moon, granny], friend)).toBe(expected);
});
