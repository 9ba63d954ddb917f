import type { Serie, SerieStatus, Tag } from './catalogue.ts';
import type { Review } from './community.ts';
import type { Playlist } from './playlists.ts';
import type { Title } from './summaries.ts';

/** The rows of a collection page, the entry of row n at index n. */
export interface CollectionRows {
	carousels: CarouselEntry[];
}

export interface CarouselEntry {
	row: number;
	carousel: Carousel;
}

export type CarouselKind =
	| 'carouselBanner'
	| 'carouselNewSeries'
	| 'carouselPlaceholder'
	| 'carouselRanking'
	| 'carouselSeries'
	| 'carouselSeriesSpecial'
	| 'carouselPlaylist'
	| 'carouselReview'
	| 'carouselCharacter'
	| 'carouselAuthor'
	| 'carouselOtherMedia'
	| 'carouselEntity'
	| 'carouselCollection'
	| 'carouselLink';

/** One row; which fields it has depends on its kind. */
export interface Carousel {
	kind: CarouselKind;
	title?: string;
	/** "automatic" for a saved search, told by `filters`, `sortField` and `sortOrder`. */
	type?: string;
	layout?: 'basic' | 'single' | '3d' | 'banner';
	keyword?: 'keep_reading' | 'suggested_by_vorlan';
	filters?: CarouselFilters;
	sortField?: string;
	sortOrder?: 'asc' | 'desc';
	series?: RowSerie[];
	digitalVolumes?: { number: number; coverImage?: string; title?: Title; chapters?: number[] }[];
	banners?: CollectionBanner[];
	playlists?: Playlist[];
	reviews?: Review[];
	categories?: Pick<Tag, 'name' | 'image'>[];
	genres?: Pick<Tag, 'name' | 'image'>[];

	bannerFormat?: 'base' | 'accent';
	emphasisContentMobile?: string;
	/** The poster of a video. */
	emphasisContentCover?: string;
	/** "fixed" leaves a margin around the content. */
	emphasisContentFill?: string;
	showTitle?: boolean;
	accentImage?: string;
	logoImage?: string;
	/** HTML. */
	textMobile?: string;
	textTablet?: string;
	textColor?: string;
	borderColor?: string;
	backgroundImageMobile?: string;
	backgroundImageTablet?: string;
	backgroundMedia?: string;
	gradientColor?: string;

	buttonText?: string;
	buttonType?: string;
	buttonIcon?: string;
	buttonIconAlignment?: 'left' | 'right';
	buttonBackgroundColor?: string;
	buttonTextColor?: string;
	buttonColor?: string;
	buttonLinkMobile?: string;
}

/** Often the path alone: the rest stands in the index on the device. */
export interface RowSerie extends Serie {
	latestVolumeCoverImage?: string;
	latestVolumeDescription?: string;
}

interface NameFilter {
	included: { name: string }[];
	excluded: { name: string }[];
}

export interface CarouselFilters extends Partial<
	Record<'editors' | 'authors' | 'categories' | 'genres' | 'subgenres' | 'tags', NameFilter>
> {
	/** Only the first counts. */
	availability?: string[];
	status?: SerieStatus[];
}

export interface CollectionBanner {
	tag?: string;
	tagStroke?: boolean;
	contentMedia?: string;
	/** HTML, as is `text`. */
	title?: string;
	text?: string;
	buttons?: { type: string; text: string; link?: string }[];
	alignment?: 'top' | 'center' | 'bottom' | 'left' | 'right' | 'none';
	backgroundMedia?: string;
	sideMedia?: string;
}
