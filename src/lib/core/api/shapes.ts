/**
 * Converts records that the service sends in different shapes, depending on the endpoint, to the types in
 * `records`.
 */
import type {
	Activity,
	ActivityContent,
	Adaptation,
	BoughtSerie,
	CartVolume,
	Comment,
	LibraryEntry,
	Notification,
	Person,
	Playlist,
	PlaylistCreator,
	Price,
	Reaction,
	ReactionCounts,
	Review,
	Serie,
	SerieSummary,
	Thread,
	ThreadTag,
	Title,
	Transaction,
	User
} from '../records.ts';
import { MAX_TITLE } from '../records.ts';
import { titleOf } from '../series.ts';
import { byNumber, mapValid, uniqueEntries, idOrItself } from './responses.ts';

interface RawTitle {
	title?: Partial<Title> | string;
	titleIT?: string;
}

/** Falls back to another language if there is no Italian title, since screens display `title.it`. */
function toTitle({ title, titleIT }: RawTitle): Title {
	const titles = typeof title === 'string' ? { it: title } : title;
	return { ...titles, it: titleIT || titleOf(titles ?? {}, '') };
}

export type RawSummary = Omit<SerieSummary, 'title'> & RawTitle;

export function toSummary({ title, titleIT, ...serie }: RawSummary): SerieSummary {
	return { ...serie, title: toTitle({ title, titleIT }) };
}

/** A name, or a record that contains the name, possibly nested. */
type RawPerson = string | (Partial<Person> & { role?: string; editor?: Person; author?: Person });

export interface RawSerie
	extends
		RawTitle,
		Omit<
			Serie,
			'title' | 'category' | 'genres' | 'subgenres' | 'authors' | 'editors' | 'otherMedia'
		> {
	category?: RawPerson;
	genres?: RawPerson[];
	subgenres?: RawPerson[];
	authors?: RawPerson[];
	editors?: RawPerson[];
	/** Current publisher, only in calendar responses. */
	editor?: Person;
	otherMedia?: (Omit<Adaptation, 'type'> & { type: Adaptation['type'] | 'serie_tv' })[];
}

/** Unknown fields are kept: removing them would take longer than the whole conversion. */
export function toSerie<T extends Serie = Serie>(raw: RawSerie): T {
	const { pathName, title, titleIT, category, authors = [], editors = [], editor } = raw;
	// A series without a path name can't be opened or used as a key.
	if (!pathName) throw new TypeError('A series without its path');
	const current = editors.find((entry) => typeof entry !== 'string' && entry.role === 'current');
	const publisher = editor ?? (current && personOf(current));
	const portraits = [...editors, ...authors]
		.map(personOf)
		.flatMap(({ name, profileImage }) => (profileImage ? [[name, profileImage]] : []));
	const names = (list?: RawPerson[]) =>
		list ? [...new Set(list.map((entry) => personOf(entry).name))].filter(Boolean) : [];
	return {
		...raw,
		title: toTitle({ title, titleIT }),
		category: category && personOf(category).name,
		genres: names(raw.genres),
		subgenres: names(raw.subgenres),
		authors: names(raw.authors),
		editors: names(raw.editors),
		...(publisher && { publisher }),
		...(portraits.length > 0 && { portraits: Object.fromEntries(portraits) })
	} as Serie as T;
}

export const toSeries = (list: readonly RawSerie[] = []) =>
	uniqueEntries(mapValid(list, toSerie<Serie>));

function personOf(entry: RawPerson): Person {
	if (typeof entry === 'string') return { name: entry };
	const { _id, name = '', profileImage } = entry.editor ?? entry.author ?? entry;
	return { _id, name, profileImage };
}

export type RawCartVolume = Omit<CartVolume, 'price'> & { price?: Price | null };

/** Volumes in the cart are purchasable unless the service says otherwise. */
const toCartVolume = ({ price, ...volume }: RawCartVolume): CartVolume => ({
	purchasable: true,
	...volume,
	price: price ?? { price: 0 }
});

export const toCartVolumes = (volumes?: readonly RawCartVolume[]) =>
	uniqueEntries(volumes, byNumber).map(toCartVolume);

export type RawLibraryEntry = Omit<RawSerie, 'volumes'> & { volumes?: number; chapters?: number };

/** Library endpoints use other field names for the numbers of volumes and chapters. */
export function toLibraryEntry({ volumes, chapters, ...raw }: RawLibraryEntry): LibraryEntry {
	const entry = toSerie<LibraryEntry>(raw);
	return {
		...entry,
		digitalVolumes: entry.digitalVolumes ?? volumes,
		digitalChapters: entry.digitalChapters ?? chapters,
		userData: entry.userData ?? {}
	};
}

/** Old records contain an error text instead of the URL if the upload has failed. */
const imageOf = (image: unknown) =>
	typeof image === 'string' && !image.startsWith('err') ? image : undefined;

type Contribution = Review | Comment | Thread;

export interface RawContribution {
	title?: string | null;
	reactions?: Partial<ReactionCounts>;
	userReaction?: Reaction | '';
	myReaction?: Reaction | '';
	series?: RawSummary;
	tags?: ThreadTag[];
	attachments?: Thread['attachments'];
	totalSubthreads?: number;
}

/** Placeholder for a deleted series. */
const GONE: RawSummary = { pathName: '', coverImage: '' };

/** Maximum length of a notification's text. */
const MAX_NOTIFICATION = 1000;

/** Converts a review, comment or thread. */
export function toContribution<T extends Contribution>(raw: RawContribution): T {
	const {
		title,
		reactions = {},
		userReaction,
		myReaction,
		series,
		tags,
		attachments,
		...rest
	} = raw;
	const { total, ...counts } = reactions;
	const sum = Object.values(counts).reduce((a, b) => a + b, 0);
	return {
		...rest,
		// Very long titles would block the browser for up to a minute, because `text-wrap: balance` is slow.
		...(typeof title === 'string' && { title: title.slice(0, MAX_TITLE) }),
		...(series && { series: toSummary(series) }),
		...(tags && { tags: uniqueEntries(tags, ({ name }) => name) }),
		...(attachments && {
			attachments: attachments.filter(({ image, video }) => video ?? imageOf(image))
		}),
		reactions: { ...counts, total: total ?? sum },
		userReaction: userReaction || myReaction || undefined
	} as Contribution as T;
}

/** Converts a review or a comment on a series. It remains visible if the series was deleted. */
export const toOpinion = <T extends Review | Comment>({ series = GONE, ...raw }: RawContribution) =>
	toContribution<T>({ series, ...raw });

export type RawNotification = Omit<Notification, 'data'> & Partial<Pick<Notification, 'data'>>;

export const toNotification = ({
	data = {},
	title,
	text,
	...notification
}: RawNotification): Notification => ({
	...notification,
	title: title?.slice(0, MAX_TITLE),
	text: text?.slice(0, MAX_NOTIFICATION),
	data
});

export type RawTransaction = Omit<Transaction, 'series'> & {
	series?: (RawSummary & Pick<BoughtSerie, 'volumes'>)[];
};

/** Converts a transaction. Deleted series are kept, because receipts still list them. */
export const toTransaction = ({ series, ...transaction }: RawTransaction): Transaction => ({
	...transaction,
	...(series && {
		series: uniqueEntries(series, idOrItself).map(({ volumes, ...serie }) => ({
			...toSummary(serie),
			volumes: uniqueEntries(volumes, byNumber)
		}))
	})
});

interface RawCreator extends Partial<Omit<PlaylistCreator, '_id'>> {
	username?: string;
	entityId?: { _id?: string; username?: string; name?: string; profileImage?: string };
}

export interface RawPlaylist extends Omit<Playlist, 'series' | 'createdBy' | 'seriesNumber'> {
	/** Either the series or their number. */
	series?: RawSerie[] | number;
	countSeries?: number;
	/** Number of series in a record that is converted already. */
	seriesNumber?: number;
	/** Null if the creator has deleted their account. */
	createdBy?: RawCreator | null;
	createdByVorlan?: boolean;
}

export function toPlaylist(raw: RawPlaylist): Playlist {
	const { series, countSeries, createdBy, createdByVorlan, image, followers, ...playlist } = raw;
	const { entityKind = createdByVorlan ? 'Vorlan' : 'User', entityId, ...named } = createdBy ?? {};
	const { _id, username, name, profileImage } = { ...named, ...entityId };
	const list = Array.isArray(series) ? toSeries(series) : undefined;
	const number = typeof series === 'number' ? series : (countSeries ?? playlist.seriesNumber);
	return {
		...playlist,
		seriesCovers: playlist.seriesCovers ?? [],
		image: imageOf(image),
		createdBy: {
			_id,
			entityKind,
			name: username ?? name ?? (entityKind === 'Vorlan' ? 'Vorlan' : ''),
			profileImage: profileImage === 'default' ? undefined : profileImage
		},
		seriesNumber: list?.length ?? number ?? 0,
		...(list && { series: list }),
		...(followers && { followers: uniqueEntries(followers, idOrItself) })
	};
}

export type RawUser<T extends Partial<User> = User> = Omit<T, 'favoriteSeries'> & {
	favoriteSeries?: RawSerie[];
	billing_info?: unknown;
	subBillingInfo?: unknown;
};

export function toUser<T extends Partial<User> = User>(raw: RawUser<T>): T {
	// Payment data isn't used by the app and must not be stored on the device.
	const { billing_info: _, subBillingInfo: __, ...user } = raw;
	const { favoriteSeries, favoriteCharacters } = user;
	return {
		...user,
		...(favoriteSeries && { favoriteSeries: toSeries(favoriteSeries) }),
		...(favoriteCharacters && { favoriteCharacters: uniqueEntries(favoriteCharacters) })
	} as unknown as T;
}

export type RawActivity = Omit<Activity, 'content'> & {
	content: Omit<ActivityContent, 'series'> & { series?: RawSerie[] };
};
