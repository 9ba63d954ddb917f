/**
 * Prices are calculated in coins (1 coin = 0.01 €) to avoid floating-point errors: 0.29 * 100 is 28.999….
 */
import type { Price } from './records.ts';

/** Converts euros to coins, based on the decimal digits. */
export function priceToCoins(price: number): number {
	const [whole = '0', cents = ''] = price.toFixed(6).split('.');
	return Number(whole) * 100 + Number(cents.slice(0, 2)) * (price < 0 ? -1 : 1);
}

/** Price in coins, and the original price before a reduction. */
export interface Cost {
	coins: number;
	fullCoins: number;
}

/** Price of a volume. Volumes without a price aren't for sale and cost 0. */
export function costOf({ price = 0, salePrice = price }: Partial<Price> = {}): Cost {
	return { coins: priceToCoins(Math.min(price, salePrice)), fullCoins: priceToCoins(price) };
}

export function costOfAll(volumes: readonly { price?: Partial<Price> }[]): Cost {
	const costs = volumes.map(({ price }) => costOf(price));
	return {
		coins: costs.reduce((sum, { coins }) => sum + coins, 0),
		fullCoins: costs.reduce((sum, { fullCoins }) => sum + fullCoins, 0)
	};
}

/** Applies a discount between 0 and 1, rounding up to whole coins. */
export function afterDiscount(coins: number, discount: number): number {
	return Math.ceil((coins * (10_000 - Math.round(discount * 10_000))) / 10_000);
}

/** Formats a share as a percentage: 0.2 becomes "20", 0.125 becomes "12,5". */
export const formatShare = (share: number): string =>
	String(Math.round(share * 1000) / 10).replace('.', ',');

/** 4.99 becomes "€ 4,99", 4.5 becomes "€ 4,5". */
export const formatEuro = (price: number): string =>
	`€ ${String(priceToCoins(price) / 100).replace('.', ',')}`;
