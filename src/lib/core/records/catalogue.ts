import type { LibraryUserData } from './library.ts';
import type { SerieSummary, Title } from './summaries.ts';

export type TagType = 'category' | 'genre' | 'subgenre';

export interface Tag {
	_id: string;
	name: string;
	description?: string;
	image?: string;
	type?: TagType;
}

export interface TagsCacheEntry {
	data: Tag[];
	/** Time of the download, in ms. */
	timestamp: number;
}

export type SerieStatus =
	'ongoing' | 'announced' | 'not_in_italy' | 'not_available' | 'hiatus' | 'ended' | 'dropped';

/**
 * A series from the local index or the service. Category, genres, authors and publishers are always plain
 * names.
 */
export interface Serie extends SerieSummary {
	shortName?: string;
	/** HTML */
	description?: string;
	status?: SerieStatus;
	digital?: boolean;
	paper?: boolean;
	subscription?: boolean;
	simulpub?: boolean;
	/** Whether the series is published in volumes, or in single chapters with one long image per page. */
	loadMode?: 'volume' | 'chapter';

	category?: string;
	genres: string[];
	subgenres: string[];
	/** Genres that aren't displayed but can be used as filters. */
	hiddengenres?: string[];
	authors: string[];
	editors: string[];
	/** Current publisher. Not included in the local index. */
	publisher?: Person;
	/** Portraits of authors and publishers by name. Not included in the local index. */
	portraits?: Record<string, string>;

	startDate?: string;
	endDate?: string;
	createdAt?: string;
	lastUpdate?: string;
	/** Position in the popularity ranking; 0 if unranked. */
	popularity?: number;
	ranking?: number;
	readingsPosition?: number;
	minPrice?: number;
	maxPrice?: number;
	/** Number of volumes in all formats. */
	volumesNumber?: number;
	digitalVolumes?: number;
	paperVolumes?: number;
	digitalChapters?: number;
	/** Numbers of the series' new volumes. */
	newVolumes?: number[];
	promoVolumes?: number[];
	preorderDv?: boolean;
	isComingSoon?: boolean;
	show?: boolean;

	logo?: string;
	landscapeImage?: string;
	background3DImage?: string;
	foreground3DImage?: string;

	volumes?: Volume[];
	editions?: Edition[];
	chaptersList?: Chapter[];
	otherMedia?: Adaptation[];
	officialGroup?: { _id?: string; seriesDiscussion?: { _id: string } };

	/** The user's library record when the list was loaded. Use `cachedSerie` for the current one. */
	userData?: LibraryUserData;
}

/** Series with its chapters, as loaded for the reader. */
export interface SerieInfo extends Serie {
	chaptersList: Chapter[];
}

export interface AdvisedSerie extends Serie {
	totalUsers: number;
}

export interface LibraryEntry extends Serie {
	/** Cursor for pagination, together with `updatedAt`. */
	libraryId?: string;
	updatedAt?: string;
	userData: LibraryUserData;
}

export interface Price {
	price: number;
	salePrice?: number;
}

/** Pseudo volume number of chapters that are published at the same time as the original. */
export const SIMULPUB_VOLUME = 9999;

export interface Volume {
	_id: string;
	number: number;
	coverImage: string;
	title?: Title;
	price: Price;
	subscription?: boolean;
	purchasable?: boolean;
	preorder?: boolean;
	publicationDate?: string;
	releaseDate?: string;
	editor?: { _id: string; name?: string };
	discussion?: { _id: string; commentsCount?: number };
	chapters: Chapter[];
}

export interface Chapter {
	_id?: string;
	/** Numbered across the whole series, not per volume. */
	number: number;
	/** Volume number, only in lists of chapters from several volumes. */
	volume?: number;
	titleIT?: string;
	pages: number;
	free?: boolean;
	/** Only the first pages are free. */
	limited?: boolean;
	/** Indexes of pages that are displayed alone in double-page mode. */
	extra?: number[];
	coverImage?: string;
	preorder?: boolean;
	releaseDate?: string;
	firstPageLeft?: boolean;
	purchased?: boolean;
}

/** Chapter with page URLs, for reading or download. */
export interface ReadableChapter {
	/** URLs of the pages. A preview contains only the first ones. */
	pages: string[];
	number: number;
	title?: Title;
	free?: boolean;
	limited?: boolean;
	extra?: number[];
	/** IDs of chapters already read under the subscription, this month and in total. */
	subscription?: { monthlyReadings: string[]; lifeReadings: string[] };
	/** Size of all pages in bytes, only for downloads. */
	totalPagesSize?: number;
	readerToken?: string;
}

/** Paper edition. Its name is unique within the series. */
export interface Edition {
	name: string;
	volumes: EditionVolume[];
}

export interface EditionVolume {
	number: number;
	coverImage: string;
	releaseDate?: string;
	/** Alternative covers of the volume. */
	gallery?: { image: string }[];
}

/** Adaptation of a series in another medium. */
export interface Adaptation {
	type: 'film' | 'anime' | 'serieTv';
	title: string;
	coverImage?: string;
	dateLaunch?: string;
}

/** Author or publisher. */
export interface Person {
	_id?: string;
	name: string;
	profileImage?: string;
}

export interface EditorSummary extends Person {
	_id: string;
}

/** Publisher in a list. */
export interface EditorEntry extends EditorSummary {
	/** Number of the publisher's series. */
	series: number;
}

/** Publisher with the details for its own page. */
export interface Editor extends EditorSummary {
	coverImage?: string;
	description?: string;
	facebookLink?: string;
	instagramLink?: string;
	series: { total: number; digital: number; paper: number };
}

export interface Author extends Person {
	_id: string;
	totalSeries: number;
}
