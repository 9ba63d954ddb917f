/** Pictures and files are kept as paths ("/images/…", "/uploads/…"); answers carry whole addresses. */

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
	/** A free chapter of which only the first pages are given. */
	limited: boolean;
	/** Indexes (from 0) of the pages that stand alone in the double-page layout. */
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
	/** In euro; one euro is 100 coins. */
	price: { price: number; salePrice?: number };
	subscription: boolean;
	preorder: boolean;
	purchasable: boolean;
	releaseDate?: string;
	publicationDate?: string;
	/** `discussion._id` is the `entityId` of the volume's comments. */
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
	/** Has the volume 9999, whose chapters appear together with the original. */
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
	/** False keeps the serie out of every list. */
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
	/** The official board; its `_id` is the `entityId` of the board's threads. */
	officialGroup: {
		_id: string;
		title: string;
		official: boolean;
		seriesDiscussion: { _id: string };
	};
	/** How the pages of a readable serie are drawn. */
	pageStyle: 'manga' | 'comics' | 'strip';
}

/** "I would like this serie in digital, or on paper." */
export interface FormatWish {
	userId: string;
	pathName: string;
	format: 'wishDigital' | 'wishPaper';
}

/** The volume number that stands for simultaneous publication. */
export const simulpubVolume = 9999;

export class CatalogueRecords {
	tags: Tag[] = [];
	authors: Author[] = [];
	editors: Editor[] = [];
	characters: Character[] = [];
	series: Serie[] = [];
	formatWishes: FormatWish[] = [];
	/** What the app asks at its start. */
	switches: {
		maintenance: boolean;
		version: 'CURRENT_VERSION' | 'OLD_VERSION' | 'DEPRECATED_VERSION';
	} = { maintenance: false, version: 'CURRENT_VERSION' };
}
