import type { CollectionBanner } from '#lib/core/records.ts';

export interface Slide {
	banner: CollectionBanner;
	/** True for the extra slides at both ends that make the carousel loop. */
	isCopy: boolean;
	key: string;
}

/**
 * Adds a copy of the last banner at the start and one of the first at the end, for infinite scrolling.
 */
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
 * Maps a scroll position, in slides, to the banner's index and to the slide that isn't a copy.
 * `isCopy` becomes true only when a copied slide has stopped moving.
 */
export function slideAt(position: number, count: number) {
	if (count < 2) return { index: 0, originalSlide: 0, isCopy: false };
	const slide = Math.round(position);
	const index = (slide - 1 + count) % count;
	const rests = Math.abs(position - slide) < 0.01;
	return { index, originalSlide: index + 1, isCopy: rests && slide !== index + 1 };
}
