import type { Reward } from '#lib/core/records.ts';

/** Numbers of coins for which there is a picture. */
const PILES = [50, 100, 200, 500];

export function prizePicture({ prize, quantity = 0, volume }: Reward): string {
	if (prize === 'volume')
		return volume?.coverImage || '/images/placeholders/placeholder-cover.webp';
	if (prize === 'coupon') return `/images/seasonal-pass/discount_${quantity}.svg`;
	const pile = PILES.findLast((coins) => coins <= quantity) ?? PILES[0];
	return `/images/seasonal-pass/coin_${pile}.svg`;
}
