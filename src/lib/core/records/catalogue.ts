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
	/** Milliseconds since the epoch. */
	timestamp: number;
}

export type SerieStatus =
	'ongoing' | 'announced' | 'not_in_italy' | 'not_available' | 'hiatus' | 'ended' | 'dropped';

/**
 * A series, from the index on the device or from the service. Category, genres, authors and
 * publishers are plain names wherever it comes from.
 */
export interface Serie extends SerieSummary {
	shortName?: string;
	/** HTML. */
	description?: string;
	status?: SerieStatus;
	digital?: boolean;
	paper?: boolean;
	subscription?: boolean;
	simulpub?: boolean;
	/** Read by volumes, or by chapters that come as whole images. */
	loadMode?: 'volume' | 'chapter';

	category?: string;
	genres: string[];
	subgenres: string[];
	/** Tags that filters know and screens don't show. */
	hiddengenres?: string[];
	authors: string[];
	editors: string[];
	/** The present one of `editors`; only the service tells it. */
	publisher?: Person;
	/** Pictures of authors and publishers by name; only the service tells them. */
	portraits?: Record<string, string>;

	startDate?: string;
	endDate?: string;
	createdAt?: string;
	lastUpdate?: string;
	/** Places in the rankings; 0 is none. */
	popularity?: number;
	ranking?: number;
	readingsPosition?: number;
	minPrice?: number;
	maxPrice?: number;
	/** In any format. */
	volumesNumber?: number;
	digitalVolumes?: number;
	paperVolumes?: number;
	digitalChapters?: number;
	/** Numbers of volumes marked as new, and of those on promotion. */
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

	/** What a list knew of the signed-in user's record; `cachedSerie` tells how it is now. */
	userData?: LibraryUserData;
}

/** A series opened for reading. */
export interface SerieInfo extends Serie {
	chaptersList: Chapter[];
}

export interface AdvisedSerie extends Serie {
	totalUsers: number;
}

/** A series of a library. */
export interface LibraryEntry extends Serie {
	/** The cursor of the list, with `updatedAt`. */
	libraryId?: string;
	updatedAt?: string;
	userData: LibraryUserData;
}

export interface Price {
	price: number;
	salePrice?: number;
}

/** The volume number that stands for simultaneous publication. */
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
	/** Runs on through the whole series. */
	number: number;
	/** The number of its volume, in lists that mix several. */
	volume?: number;
	titleIT?: string;
	/** How many pages it has. */
	pages: number;
	free?: boolean;
	/** Free, but only its first pages are. */
	limited?: boolean;
	/** Indexes of pages that stand alone. */
	extra?: number[];
	coverImage?: string;
	preorder?: boolean;
	releaseDate?: string;
	firstPageLeft?: boolean;
	purchased?: boolean;
}

/** A chapter as delivered for reading or download. */
export interface ReadableChapter {
	/** Addresses of the pages; a preview has fewer than the chapter. */
	pages: string[];
	number: number;
	title?: Title;
	free?: boolean;
	limited?: boolean;
	extra?: number[];
	/** Reading keys of a chapter that is read through the subscription. */
	subscription?: { monthlyReadings: string[]; lifeReadings: string[] };
	/** Bytes of all pages, told for downloads. */
	totalPagesSize?: number;
	readerToken?: string;
}

/** A paper edition, known by its name within the series. */
export interface Edition {
	name: string;
	volumes: EditionVolume[];
}

export interface EditionVolume {
	number: number;
	coverImage: string;
	releaseDate?: string;
	/** Other covers of the same volume. */
	gallery?: { image: string }[];
}

/** The series in another medium. */
export interface Adaptation {
	type: 'film' | 'anime' | 'serieTv';
	title: string;
	coverImage?: string;
	dateLaunch?: string;
}

/** An author or a publisher. */
export interface Person {
	_id?: string;
	name: string;
	profileImage?: string;
}

export interface EditorSummary extends Person {
	_id: string;
}

/** A publisher in a list. */
export interface EditorEntry extends EditorSummary {
	/** How many series it has. */
	series: number;
}

/** A publisher's own page. */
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
