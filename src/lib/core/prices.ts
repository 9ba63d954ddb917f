/**
 * Money is counted in whole hundredths of a euro, each of which is one coin: binary fractions lose
 * coins, 0.29 times 100 is 28.999….
 */
import type { Price } from './records.ts';

/** The whole coins of an amount in euro, counted on its decimal digits. */
export function priceToCoins(price: number): number {
	const [whole = '0', cents = ''] = price.toFixed(6).split('.');
	return Number(whole) * 100 + Number(cents.slice(0, 2)) * (price < 0 ? -1 : 1);
}

/** An amount in coins, and what it was before a reduction; both are the same without one. */
export interface Cost {
	coins: number;
	fullCoins: number;
}

/** What a volume costs. A price that is missing or zero costs nothing: it isn't for sale. */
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

/** What is left of an amount after a discount, a share from 0 to 1; part of a coin counts whole. */
export function afterDiscount(coins: number, discount: number): number {
	return Math.ceil((coins * (10_000 - Math.round(discount * 10_000))) / 10_000);
}

/** 0.2 gives 20 and 0.125 gives 12,5: the percentage of a share. */
export const formatShare = (share: number): string =>
	String(Math.round(share * 1000) / 10).replace('.', ',');

/** 4.99 gives € 4,99 and 4.5 gives € 4,5. */
export const formatEuro = (price: number): string =>
	`€ ${String(priceToCoins(price) / 100).replace('.', ',')}`;
