import { expect, test } from 'vitest';
import { afterDiscount, costOf, costOfAll, formatEuro, priceToCoins } from './prices.ts';

const prices = Array.from({ length: 5000 }, (_, index) => ({
	cents: index + 1,
	price: Number(`${Math.floor((index + 1) / 100)}.${String((index + 1) % 100).padStart(2, '0')}`)
}));

/** Reference implementation with integers. */
const leftOf = (cents: number, percent: number) => {
	const left = BigInt(cents) * BigInt(100 - percent);
	return Number(left / 100n) + (left % 100n ? 1 : 0);
};

test('calculates prices from 0.01 to 50.00 exactly', () => {
	const wrong = prices.filter(({ cents, price }) => {
		const shares = Array.from({ length: 101 }, (_, percent) => percent);
		return !(
			priceToCoins(price) === cents &&
			costOf({ price: 50, salePrice: price }).coins === cents &&
			costOfAll([{ price: { price } }, { price: { price: 0.29 } }]).coins === cents + 29 &&
			12 * priceToCoins(price) - priceToCoins(Number((price * 10).toFixed(2))) === 2 * cents &&
			shares.every((percent) => afterDiscount(cents, percent / 100) === leftOf(cents, percent))
		);
	});
	expect(wrong).toEqual([]);
});

test.each([
	[
		{ price: 4.99, salePrice: 3.99 },
		{ coins: 399, fullCoins: 499 }
	],
	[{ price: 4.99 }, { coins: 499, fullCoins: 499 }],
	[
		{ price: 2, salePrice: 3 },
		{ coins: 200, fullCoins: 200 }
	],
	[{}, { coins: 0, fullCoins: 0 }],
	[undefined, { coins: 0, fullCoins: 0 }]
])('%j costs %j', (price, cost) => expect(costOf(price)).toEqual(cost));

test.each([
	[4.99, '€ 4,99'],
	[4.5, '€ 4,5'],
	[5, '€ 5']
])('formats %d as "%s"', (price, text) => expect(formatEuro(price)).toBe(text));
