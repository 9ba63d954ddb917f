import type { Serie, SerieStatus, Tag } from './catalogue.ts';
import type { Review } from './community.ts';
import type { Playlist } from './playlists.ts';
import type { Title } from './summaries.ts';

/** Rows of a collection page. The same index in each list belongs to the same row. */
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

/** Row of a collection page. The fields depend on `kind`. */
export interface Carousel {
	kind: CarouselKind;
	title?: string;
	/** "automatic" if the row shows the results of a search with `filters`, `sortField` and `sortOrder`. */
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
	/** Poster image of the video. */
	emphasisContentCover?: string;
	/** "fixed" adds a margin around the content. */
	emphasisContentFill?: string;
	showTitle?: boolean;
	accentImage?: string;
	logoImage?: string;
	/** HTML */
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
	/** Only displayed if the app's icon font contains the icon. */
	buttonIcon?: string;
	buttonIconAlignment?: 'left' | 'right';
	buttonBackgroundColor?: string;
	buttonTextColor?: string;
	buttonColor?: string;
	buttonLinkMobile?: string;
}

/** Series in a row. Often only contains the path name; other data comes from the local index. */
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
	/** Only the first value is used. */
	availability?: string[];
	status?: SerieStatus[];
}

export interface CollectionBanner {
	tag?: string;
	tagStroke?: boolean;
	contentMedia?: string;
	/** `title` and `text` contain HTML. */
	title?: string;
	text?: string;
	buttons?: { type: string; text: string; link?: string }[];
	alignment?: 'top' | 'center' | 'bottom' | 'left' | 'right' | 'none';
	backgroundMedia?: string;
	sideMedia?: string;
}
