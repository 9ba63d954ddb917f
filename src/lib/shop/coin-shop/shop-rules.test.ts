import { expect, test } from 'vitest';
import type { CoinShopSerie, Transaction } from '#lib/core/records.ts';
import { isPaymentFor, withOffers } from './shop-rules.ts';

const serie = (pathName: string, ...numbers: number[]) =>
	({
		pathName,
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
const gift = { ...paid, gift: true, receiver: { username: 'marta' } };

test.each<[what: string, payment: object, friend: string | undefined, expected: boolean]>([
	['the same volumes', paid, undefined, true],
	['one volume less', { ...paid, series: [moon] }, undefined, false],
	['volumes of another series', { ...paid, series: [serie('a', 1, 2), granny] }, undefined, false],
	['a payment that was given back', { ...paid, status: 'refunded' }, undefined, false],
	['a gift, when bought for oneself', gift, undefined, false],
	['a gift to this friend', gift, 'marta', true],
	['a gift to another friend', gift, 'kenji', false],
	['no gift, when bought for a friend', paid, 'marta', false],
	['a payment for coins', { status: 'paid' }, undefined, false]
])('%s', (_, payment, friend, expected) => {
	expect(isPaymentFor(payment as Transaction, [moon, granny], friend)).toBe(expected);
});
