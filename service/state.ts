import { hash } from 'node:crypto';
import type * as model from './model.ts';
import { seedCatalogue } from './seed/catalogue.ts';
import { seedLibrary } from './seed/library.ts';
import { seedUsers } from './seed/users.ts';
import { emptyShop, type ShopRecords } from './shop/model.ts';
import { seedShop } from './shop/seed.ts';
import type { CommunityRecords } from './social/model.ts';
import { seedSocial } from './social/seed.ts';

/** Everything that the service knows. It lives in memory and is the same at every start. */
export interface State {
	tags: model.Tag[];
	authors: model.Author[];
	editors: model.Editor[];
	characters: model.Character[];
	series: model.Serie[];

	users: model.User[];
	accounts: model.Account[];
	sessions: model.Session[];
	readerSessions: model.ReaderSession[];
	/** Devices that have had the welcome gift. */
	giftedDevices: string[];
	friendships: model.Friendship[];

	library: model.LibraryRecord[];
	wishlists: model.WishRecord[];
	formatWishes: model.FormatWish[];
	advices: model.Advice[];
	playlists: model.Playlist[];
	interests: model.Interest[];
	/** Ids of the genres and categories that each user chose in the welcome screens. */
	preferences: Record<string, string[]>;
	/** Which pages each user has read through the subscription. */
	readings: model.Reading[];

	reviews: model.Review[];
	threads: model.Thread[];
	threadTags: model.ThreadTag[];
	discussions: model.Discussion[];
	reactions: model.Reaction[];
	notifications: model.Notification[];
	activities: model.Activity[];

	wallets: model.Wallet[];
	carts: model.CartEntry[];
	transactions: model.Transaction[];
	coupons: model.Coupon[];
	subscriptions: model.Subscription[];

	tickets: model.Ticket[];
	calendar: model.CalendarEvent[];
	uploads: model.Upload[];
	community: CommunityRecords;
	shop: ShopRecords;

	/** What the app asks at its start. */
	switches: {
		maintenance: boolean;
		version: 'CURRENT_VERSION' | 'OLD_VERSION' | 'DEPRECATED_VERSION';
	};

	lastId: number;
}

export function createState(): State {
	const state: State = {
		tags: [],
		authors: [],
		editors: [],
		characters: [],
		series: [],
		users: [],
		accounts: [],
		sessions: [],
		readerSessions: [],
		giftedDevices: [],
		friendships: [],
		library: [],
		wishlists: [],
		formatWishes: [],
		advices: [],
		playlists: [],
		interests: [],
		preferences: {},
		readings: [],
		reviews: [],
		threads: [],
		threadTags: [],
		discussions: [],
		reactions: [],
		notifications: [],
		activities: [],
		wallets: [],
		carts: [],
		transactions: [],
		coupons: [],
		subscriptions: [],
		tickets: [],
		calendar: [],
		uploads: [],
		community: { pushTokens: [], reports: [] },
		shop: emptyShop(),
		switches: { maintenance: false, version: 'CURRENT_VERSION' },
		lastId: 0
	};
	seedCatalogue(state);
	seedUsers(state);
	seedLibrary(state);
	seedSocial(state);
	seedShop(state);
	return state;
}

/** An identifier that is the same for the same words. */
export function idOf(words: string): string {
	return hash('sha1', words).slice(0, 24);
}

/** The next identifier; later ones sort after earlier ones. */
export function newId(state: State): string {
	return `f${String(++state.lastId).padStart(7, '0')}${idOf(`new ${state.lastId}`).slice(0, 16)}`;
}

export function findUser(state: State, name: string): model.User | undefined {
	return state.users.find((user) => user.username === name || user._id === name);
}

/** By path name or identifier. */
export function findSerie(state: State, key: string): model.Serie | undefined {
	return state.series.find((serie) => serie.pathName === key || serie._id === key);
}

export function userSummary(user: model.User) {
	const { _id, username, profileImage, role } = user;
	return { _id, username, profileImage, role };
}

/** The serie as other records name it. */
export function serieSummary(serie: model.Serie) {
	const { _id, pathName, title, coverImage } = serie;
	const editors = serie.editors.map(({ editor }) => ({ _id: editor._id, name: editor.name }));
	return { _id, pathName, title, titleIT: title.it, coverImage, editors };
}
