import type { Carousel, CarouselKind, Serie } from '#lib/core/records.ts';

/** Kinds that show series; their records hold little more than the paths of these. */
const OF_SERIES: readonly CarouselKind[] = [
	'carouselNewSeries',
	'carouselRanking',
	'carouselSeries',
	'carouselCollection'
];

const isSinglePlaylist = ({ kind, layout }: Carousel) =>
	kind === 'carouselPlaylist' && layout === 'single';

export const showsSeries = (row: Carousel) => OF_SERIES.includes(row.kind) || isSinglePlaylist(row);

/** The first answer holds the whole record, wherever on the page the row stands. */
export const comesWhole = (row: Carousel) =>
	row.kind === 'carouselLink' || (showsSeries(row) && row.kind !== 'carouselNewSeries');

/** Whether a row whose record is whole has anything to show. */
export function hasContent(row: Carousel, series: readonly Serie[]): boolean {
	const { kind, layout, keyword, banners, playlists, reviews, categories = [], genres = [] } = row;
	// A promotion speaks for itself, and knows where its series is.
	if (kind === 'carouselSeries' && layout === 'banner') return true;
	if (OF_SERIES.includes(kind)) return series.length > 0;
	const lists: Partial<Record<CarouselKind, readonly unknown[] | undefined>> = {
		carouselBanner: banners,
		carouselPlaceholder: keyword ? [keyword] : [],
		carouselPlaylist: playlists,
		carouselReview: reviews,
		carouselEntity: [...categories, ...genres]
	};
	return !(kind in lists) || Boolean(lists[kind]?.length);
}
