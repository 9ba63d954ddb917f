import { priceToCoins } from '#lib/core/prices.ts';
import type { Serie, SerieSummary } from '#lib/core/records.ts';

/** What lists know of a series. */
export type ListedSerie = SerieSummary & Partial<Serie>;

/** In coins; a dash for series without volumes on sale. */
export const coinsText = (price: number | undefined) =>
	price && price > 0 ? priceToCoins(price) : '-';
