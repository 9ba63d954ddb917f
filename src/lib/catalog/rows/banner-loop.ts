import type { CollectionBanner } from '#lib/core/records.ts';

export interface Slide {
	banner: CollectionBanner;
	/** It stands at an end so that the row seems to go round. */
	isCopy: boolean;
	key: string;
}

/** The banners, with a copy of the last one before them and one of the first behind them. */
export function slidesOf(banners: CollectionBanner[]): Slide[] {
	const slides = banners.map((banner, index) => ({ banner, isCopy: false, key: String(index) }));
	if (slides.length < 2) return slides;
	return [
		{ ...slides.at(-1)!, isCopy: true, key: 'before' },
		...slides,
		{ ...slides[0]!, isCopy: true, key: 'behind' }
	];
}

/**
 * Which of `count` banners shows at a place of the row, counted in slides, and the place where the
 * banner itself stands. `isCopy` only once a copy has come to rest.
 */
export function slideAt(position: number, count: number) {
	if (count < 2) return { index: 0, place: 0, isCopy: false };
	const slide = Math.round(position);
	const index = (slide - 1 + count) % count;
	const rests = Math.abs(position - slide) < 0.01;
	return { index, place: index + 1, isCopy: rests && slide !== index + 1 };
}
