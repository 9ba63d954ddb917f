/**
 * Records of the stand-in service, as the app reads them. Pictures and files are kept as paths
 * ("/images/…", "/uploads/…", "/checkout/…"); every answer turns them into full addresses.
 */

export type Titles = { it: string; en: string; jp: string };
export type Position = { volume: number; chapter: number; page: number };

// Catalogue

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

// Users and accounts

export interface User {
	_id: string;
	username: string;
	email: string;
	profileImage: string;
	coverImage: string;
	bio: string;
	location?: string;
	birthday?: string;
	role: string;
	hasPassword: boolean;
	signUpDate: string;
	lastActivity: string;
	giftsEnabled: boolean;
	settings: {
		newsletter: boolean;
		privateProfile: boolean;
		showFavoriteSeries: boolean;
		showFavoriteCharacters: boolean;
		showLatestReviews: boolean;
		notifications: Record<string, unknown>;
		[other: string]: unknown;
	};
	/** Path names and character ids, in the user's order; answers carry the records. */
	favoriteSeries: string[];
	favoriteCharacters: string[];
	ban?: { active: boolean; type: string; startDate: string; duration: number; reason: string };
	billing_info?: Record<string, unknown>;
	subBillingInfo?: Record<string, unknown>;
}

export type Provider = 'google' | 'facebook' | 'apple';

/** What never leaves the service. */
export interface Account {
	userId: string;
	/** Salted hash; empty for accounts made through a provider. */
	password: string;
	verified: boolean;
	temporaryEmail: string;
	/** The person's id at each linked provider. */
	providers: Partial<Record<Provider | 'mirovale', string>>;
	devices: string[];
	/** Has been through the welcome screens. */
	welcomed: boolean;
	/** Code of the friend who brought this person; it counts once the address is verified. */
	friendReferral?: string;
	/** Set while a new password is awaited; the higher, the later it was asked for. */
	recovery?: number;
	roleRequest?: Record<string, unknown>;
}

export interface Session {
	token: string;
	userId: string;
	createdAt: string;
}

/** One per user: only the device that holds the token may ask for chapters. */
export interface ReaderSession {
	userId: string;
	token: string;
	lastRequest: number;
	resets: number[];
}

/** Pages of a volume read through the subscription, as keys such as "ch12#0". */
export interface Reading {
	userId: string;
	volumeId: string;
	/** "2026-05" */
	month: string;
	monthly: string[];
	life: string[];
}

export interface Friendship {
	_id: string;
	/** Who asked. */
	from: string;
	to: string;
	accepted: boolean;
	createdAt: string;
}

// Library

export type ReadingStatus = 'reading' | 'pause' | 'drop' | 'planToRead' | 'completed';

export interface LibraryRecord {
	_id: string;
	userId: string;
	pathName: string;
	status: ReadingStatus;
	format: ('digital' | 'paper')[];
	progress: Position;
	lastRead: Position;
	dateAdded: string;
	updatedAt: string;
	purchased: { volume: number; date: string }[];
	paperEditions: { name: string; volumes: { number: number; status: 'read' | 'not_read' }[] }[];
	readerSettings?: Record<string, unknown>;
	bookmarks: unknown[];
}

export interface WishRecord {
	_id: string;
	userId: string;
	pathName: string;
	digital: number[];
	paper: { edition: string; number: number[] }[];
	createdAt: string;
}

/** "I would like this serie in digital, or on paper." */
export interface FormatWish {
	userId: string;
	pathName: string;
	format: 'wishDigital' | 'wishPaper';
}

export interface Advice {
	userId: string;
	pathName: string;
	seriesAdvised: string[];
}

export interface Playlist {
	_id: string;
	title: string;
	description: string;
	image: string;
	isPublic: boolean;
	createdAt: string;
	createdBy: { entityKind: 'User' | 'Vorlan' | 'Editor'; entityId: string };
	/** Path names in the playlist's order. */
	series: string[];
	/** User ids. */
	followers: string[];
}

export interface Interest {
	userId: string;
	/** `_id` of the followed serie. */
	topic: string;
}

// Community

export interface Review {
	_id: string;
	userId: string;
	pathName: string;
	title: string;
	text: string;
	vote: number;
	private: boolean;
	createdAt: string;
}

export interface ThreadTag {
	_id: string;
	name: string;
	color: string;
}

export interface Thread {
	_id: string;
	/** The discussion, board or serie that holds it. */
	entityId: string;
	userId: string;
	title: string;
	text: string;
	createdAt: string;
	lastEditDate?: string;
	attachments: { image?: string; video?: string }[];
	tags: string[];
	mentions: unknown[];
	emoji?: string;
	hide: boolean;
	/** Answers only: their thread, and the answer that they answer. */
	thread?: string;
	respondsTo?: string;
}

export interface Discussion {
	_id: string;
	title: string;
	official: boolean;
	/** True for a serie's board. */
	seriesDiscussion: boolean;
	pathName?: string;
	volume?: number;
	coverImage?: string;
	/** User ids. */
	members: string[];
	updatedAt: string;
}

/** One user's reaction to one thing: a review, a thread, an answer or a character. */
export interface Reaction {
	userId: string;
	entityId: string;
	value: string;
}

export interface Notification {
	_id: string;
	userId: string;
	kind: string;
	read: boolean;
	title: string;
	text: string;
	createdAt: string;
	data: Record<string, unknown>;
}

export interface Activity {
	_id: string;
	userId: string;
	action: string;
	createdAt: string;
	/** `series` holds path names, `user` the id of the other person; answers carry the records. */
	content: { series?: string[]; user?: string; description?: string; [other: string]: unknown };
}

// Shop

export interface Wallet {
	userId: string;
	balance: number;
	bonusCoins: number;
}

export interface CartEntry {
	userId: string;
	pathName: string;
	volumes: number[];
}

export interface Transaction {
	_id: string;
	kind: 'volumes' | 'coins' | 'subscription';
	/** Who paid. */
	userId: string;
	/** Who received; the payer, unless it was a gift. */
	receiverId: string;
	date: string;
	status: 'paid' | 'not_paid' | 'to_be_refunded' | 'refunded';
	refunded?: { status: 'accepted' | 'rejected'; reason: string };
	gateway: 'stripe' | 'paypal' | 'google' | 'apple' | 'coin';
	total: number;
	volumes?: { pathName: string; number: number; price: number }[];
	coinPackage?: { name: string };
	coins?: number;
	type?: string;
	billingPeriod?: string;
	subPeriod?: { start: string; end: string };
	credit_card?: string;
	/** What the service remembers for itself. */
	office?: { bonusSpent?: number; refundAt?: string; refundReason?: string; thanked?: boolean };
}

export interface Coupon {
	_id: string;
	userId: string;
	expirationDate: string;
	specifications: Record<string, unknown>;
	[other: string]: unknown;
}

export interface Subscription {
	_id: string;
	userId: string;
	active: boolean;
	trial: boolean;
	autoRenewal: boolean;
	startDate: string;
	expires: string;
	lastSub?: string;
	billingPeriod: string;
	gateway: string;
	planId: string;
	changes?: { planId: string };
}

export interface Ticket {
	_id: string;
	/** Empty for a ticket sent without signing in. */
	userId: string;
	kind: string;
	status: 'open' | 'working' | 'closed';
	createdAt: string;
	messages: {
		entityKind: string;
		entityId: string;
		text: string;
		title?: string;
		email?: string;
		files: { one: string; two: string; three: string };
	}[];
	content?: unknown;
	/** When the support answers the last message. */
	answerAt?: string;
}

export interface CalendarEvent {
	_id: string;
	type: 'release_volume' | 'adaptation' | 'announcement' | 'event' | 'exhibition';
	dates: { startDate: string; endDate: string }[];
	title: string;
	description: string;
	location: string;
	link: string;
	coverImage: string;
	/** The keys of `platform` name those that carry it. */
	media: { type: string; coverImage: string; platform: Record<string, boolean> }[];
	content: unknown;
	series: unknown[];
	volume: unknown[];
	paperVolume: unknown[];
	chapter: unknown[];
}

export interface Upload {
	key: string;
	type: string;
	data: Buffer;
}
