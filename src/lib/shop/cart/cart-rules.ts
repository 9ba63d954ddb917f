/** What is in the cart, what of it is bought next, and what could go in besides. */
import { forCoinShop } from '#lib/comics/serie/buying.ts';
import { isForSale } from '#lib/comics/serie/volume-state.ts';
import type { Cart, CartEntry, CartVolume, CoinShopSerie } from '#lib/core/records.ts';

/** What is no longer sold stays in the cart, but nobody can buy it. */
export const soldOf = (volumes: readonly CartVolume[]) =>
	volumes.filter((volume) => isForSale(volume));

/** Puts a volume into the cart, a new series at its end. */
export function withVolume(cart: Cart, { series }: CartEntry, volume: CartVolume): Cart {
	const entry = cart.find((one) => one.series.pathName === series.pathName);
	if (!entry) return [...cart, { series, volumes: [volume] }];
	const others = entry.volumes.filter(({ number }) => number !== volume.number);
	const volumes = [...others, volume].sort((a, b) => a.number - b.number);
	return cart.map((one) => (one === entry ? { ...one, volumes } : one));
}

/** The chosen series as the coin shop takes them. */
export const toPurchase = (cart: Cart, isChosen: (pathName: string) => boolean): CoinShopSerie[] =>
	cart
		.filter(({ series }) => isChosen(series.pathName))
		.map(({ series, volumes }) => forCoinShop(series, soldOf(volumes)))
		.filter(({ volumes }) => volumes.length > 0);

/** Of a series that has proved welcome more is offered at once. */
const SHOWN = { first: 1, more: 3 };

export interface Suggestion {
	entry: CartEntry;
	volume: CartVolume;
}

/** The next wished volumes of each series; `taken` are the series of which some were added already. */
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
