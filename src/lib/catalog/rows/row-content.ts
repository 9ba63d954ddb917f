import type { Carousel, CarouselKind, Serie } from '#lib/core/records.ts';

/** Kinds of rows that display series. Their records contain little more than the series' path names. */
const OF_SERIES: readonly CarouselKind[] = [
	'carouselNewSeries',
	'carouselRanking',
	'carouselSeries',
	'carouselCollection'
];

const isSinglePlaylist = ({ kind, layout }: Carousel) =>
	kind === 'carouselPlaylist' && layout === 'single';

export const showsSeries = (row: Carousel) => OF_SERIES.includes(row.kind) || isSinglePlaylist(row);

/** Whether the page's first response contains the row's whole record, however far down the row is. */
export const isSentComplete = (row: Carousel) =>
	row.kind === 'carouselLink' || (showsSeries(row) && row.kind !== 'carouselNewSeries');

export function hasContent(row: Carousel, series: readonly Serie[]): boolean {
	const { kind, layout, keyword, banners, playlists, reviews, categories = [], genres = [] } = row;
	// A promotional banner has its own text and link, so it doesn't need the series' record.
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
