/** Functions for the content of the cart, the next purchase and suggested volumes. */
import { forCoinShop } from '#lib/comics/serie/buying.ts';
import { isForSale } from '#lib/comics/serie/volume-state.ts';
import type { Cart, CartEntry, CartVolume, CoinShopSerie } from '#lib/core/records.ts';

/** Excludes volumes that are no longer sold. They remain in the cart, but can't be bought. */
export const soldOf = (volumes: readonly CartVolume[]) =>
	volumes.filter((volume) => isForSale(volume));

/** Adds a volume to the cart. New series are added at the end. */
export function withVolume(cart: Cart, { series }: CartEntry, volume: CartVolume): Cart {
	const entry = cart.find((one) => one.series.pathName === series.pathName);
	if (!entry) return [...cart, { series, volumes: [volume] }];
	const others = entry.volumes.filter(({ number }) => number !== volume.number);
	const volumes = [...others, volume].sort((a, b) => a.number - b.number);
	return cart.map((one) => (one === entry ? { ...one, volumes } : one));
}

/** Converts the selected series for the coin shop. */
export const toPurchase = (cart: Cart, isChosen: (pathName: string) => boolean): CoinShopSerie[] =>
	cart
		.filter(({ series }) => isChosen(series.pathName))
		.map(({ series, volumes }) => forCoinShop(series, soldOf(volumes)))
		.filter(({ volumes }) => volumes.length > 0);

/** Number of suggested volumes per series: more if the user has already added one. */
const SHOWN = { first: 1, more: 3 };

export interface Suggestion {
	entry: CartEntry;
	volume: CartVolume;
}

/**
 * Suggests the next volumes of each series on the wishlist. `taken` contains series of which the user has
 * already added a suggestion.
 */
export function suggestionsFrom(
	wished: readonly CartEntry[],
	cart: Cart,
	taken: ReadonlySet<string>
): Suggestion[] {
	return wished.flatMap((entry) => {
		const { pathName } = entry.series;
		const inCart = cart.find(({ series }) => series.pathName === pathName)?.volumes ?? [];
		return soldOf(entry.volumes)
			.filter((volume) => !inCart.some(({ number }) => number === volume.number))
			.sort((a, b) => a.number - b.number)
			.slice(0, taken.has(pathName) ? SHOWN.more : SHOWN.first)
			.map((volume) => ({ entry, volume }));
	});
}
