import type { Price } from '#lib/core/records.ts';

/** What a volume costs, in whole coins, counted on decimal digits: 1.1 times 100 is 110.00…01. */
export function coinsFor({ price, salePrice = price }: Price): number {
	return Math.ceil(Number((Math.min(price, salePrice) * 100).toFixed(4)));
}
