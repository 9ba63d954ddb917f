import type { Component } from 'svelte';
import type { CarouselKind } from '#lib/core/records.ts';
import BannerCarouselRow from './BannerCarouselRow.svelte';
import CollectionBlockRow from './CollectionBlockRow.svelte';
import CollectionsCoverflow from './CollectionsCoverflow.svelte';
import GenreCategoryRow from './GenreCategoryRow.svelte';
import KeywordRow from './KeywordRow.svelte';
import NewSeriesRow from './NewSeriesRow.svelte';
import PlaylistRow from './PlaylistRow.svelte';
import RankingRow from './RankingRow.svelte';
import ReviewsRow from './ReviewsRow.svelte';
import type { RowProps } from './row-props.ts';
import SeriesRow from './SeriesRow.svelte';

/** Component for each kind of row. Rows of other kinds aren't displayed. */
export const ROW_KINDS: Partial<Record<CarouselKind, Component<RowProps>>> = {
	carouselBanner: BannerCarouselRow,
	carouselNewSeries: NewSeriesRow,
	carouselPlaceholder: KeywordRow,
	carouselRanking: RankingRow,
	carouselSeries: SeriesRow,
	carouselPlaylist: PlaylistRow,
	carouselReview: ReviewsRow,
	carouselEntity: GenreCategoryRow,
	carouselCollection: CollectionBlockRow,
	carouselLink: CollectionsCoverflow as Component
};
