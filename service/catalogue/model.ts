/**
 * Records of the catalogue. Images and files are stored as paths ("/images/…", "/uploads/…"); responses
 * contain absolute URLs.
 */

export type Titles = { it: string; en: string; jp: string };

export interface Tag {
	_id: string;
	name: string;
	description: string;
	image: string;
	type: 'category' | 'genre' | 'subgenre';
}

export interface Author {
	_id: string;
	name: string;
	profileImage: string;
}

export interface Editor {
	_id: string;
	name: string;
	profileImage: string;
	coverImage: string;
	description: string;
	facebookLink: string;
	instagramLink: string;
}

export interface Character {
	_id: string;
	name: string;
	profileImage: string;
	series: { _id: string; pathName: string; title: Titles }[];
}

export interface Chapter {
	_id: string;
	number: number;
	titleIT: string;
	pages: number;
	free: boolean;
	/** Whether only the first pages of the free chapter can be read. */
	limited: boolean;
	/** Indexes (from 0) of the pages that are displayed alone in the double-page layout. */
	extra: number[];
	coverImage?: string;
	preorder?: boolean;
	releaseDate?: string;
}

export interface Volume {
	_id: string;
	number: number;
	titleIT: string;
	coverImage: string;
	/** In euros; one euro is 100 coins. */
	price: { price: number; salePrice?: number };
	subscription: boolean;
	preorder: boolean;
	purchasable: boolean;
	releaseDate?: string;
	publicationDate?: string;
	/** `_id` is the `entityId` of the comments on the volume. */
	discussion: { _id: string; commentsCount: number };
	editor: { _id: string; name: string };
	chapters: Chapter[];
}

export interface Edition {
	_id: string;
	name: string;
	volumes: { number: number; coverImage: string; gallery: { image: string }[] }[];
}

export type SerieStatus =
	'ongoing' | 'announced' | 'not_in_italy' | 'not_available' | 'hiatus' | 'ended' | 'dropped';

export interface Serie {
	_id: string;
	pathName: string;
	title: Titles;
	shortName: string;
	coverImage: string;
	landscapeImage: string;
	logo: string;
	description: string;
	digital: boolean;
	paper: boolean;
	subscription: boolean;
	/** Whether volume 9999 exists, whose chapters are released together with the original. */
	simulpub: boolean;
	status: SerieStatus;
	popularity: number;
	ranking: number;
	readingsPosition: number;
	category: Tag;
	genres: Tag[];
	subgenres: Tag[];
	hiddengenres: string[];
	authors: { author: Author; role: string }[];
	editors: { editor: Editor; role: string }[];
	startDate: string;
	endDate?: string;
	createdAt: string;
	lastUpdate: string;
	loadMode: 'volume' | 'chapter';
	isComingSoon: boolean;
	newVolumes: number[];
	/** False hides the series in all lists. */
	show: boolean;
	volumes: Volume[];
	editions: Edition[];
	otherMedia: {
		_id: string;
		type: string;
		title: string;
		coverImage: string;
		dateLaunch: string;
	}[];
	related: string[];
	/** `seriesDiscussion._id` is the `entityId` of the posts on the series' board. */
	officialGroup: {
		_id: string;
		title: string;
		official: boolean;
		seriesDiscussion: { _id: string };
	};
	pageStyle: 'manga' | 'comics' | 'strip';
}

/** Wish of a user that a series is published digitally or on paper. */
export interface FormatWish {
	userId: string;
	pathName: string;
	format: 'wishDigital' | 'wishPaper';
}

/** Number of the volume whose chapters are released together with the original. */
export const simulpubVolume = 9999;

export class CatalogueRecords {
	tags: Tag[] = [];
	authors: Author[] = [];
	editors: Editor[] = [];
	characters: Character[] = [];
	series: Serie[] = [];
	formatWishes: FormatWish[] = [];
	/** Results of the maintenance and version checks at the app's start. */
	switches: {
		maintenance: boolean;
		version: 'CURRENT_VERSION' | 'OLD_VERSION' | 'DEPRECATED_VERSION';
	} = { maintenance: false, version: 'CURRENT_VERSION' };
}
