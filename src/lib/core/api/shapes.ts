/**
 * The service sends one thing in several shapes, depending on the call. Here each becomes the one
 * that the records describe; fields that always look the same pass through.
 */
import type {
	Activity,
	ActivityContent,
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
	Title,
	User
} from '../records.ts';
import { titleOf } from '../series.ts';
import { changeEach } from './answers.ts';

interface RawTitle {
	title?: Partial<Title> | string;
	titleIT?: string;
}

/** Screens name a series by its Italian title: another one stands in for it where it is missing. */
function toTitle({ title, titleIT }: RawTitle): Title {
	const titles = typeof title === 'string' ? { it: title } : title;
	return { ...titles, it: titleIT || titleOf(titles ?? {}, '') };
}

export type RawSummary = Omit<SerieSummary, 'title'> & RawTitle;

export function toSummary({ title, titleIT, ...serie }: RawSummary): SerieSummary {
	return { ...serie, title: toTitle({ title, titleIT }) };
}

/** A name, or the record of whoever has it, perhaps one level down. */
type RawPerson = string | (Partial<Person> & { role?: string; editor?: Person; author?: Person });

export interface RawSerie
	extends
		RawTitle,
		Omit<Serie, 'title' | 'category' | 'genres' | 'subgenres' | 'authors' | 'editors'> {
	category?: RawPerson;
	genres?: RawPerson[];
	subgenres?: RawPerson[];
	authors?: RawPerson[];
	editors?: RawPerson[];
	/** The present publisher, where the calendar tells it. */
	editor?: Person;
}

/** What the record doesn't know stays in it: to leave fields out takes longer than all the rest. */
export function toSerie<T extends Serie = Serie>(raw: RawSerie): T {
	const { title, titleIT, category, authors = [], editors = [], editor } = raw;
	const current = editors.find((entry) => typeof entry !== 'string' && entry.role === 'current');
	const publisher = editor ?? (current && personOf(current));
	const portraits = [...editors, ...authors]
		.map(personOf)
		.flatMap(({ name, profileImage }) => (profileImage ? [[name, profileImage]] : []));
	const names = (list?: RawPerson[]) =>
		list ? [...new Set(list.map((entry) => personOf(entry).name))] : [];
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

function personOf(entry: RawPerson): Person {
	if (typeof entry === 'string') return { name: entry };
	const { _id, name = '', profileImage } = entry.editor ?? entry.author ?? entry;
	return { _id, name, profileImage };
}

export type RawCartVolume = Omit<CartVolume, 'price'> & { price?: Price | null };

/** What was put into a list to be bought counts as sold until the service says otherwise. */
export const toCartVolume = ({ price, ...volume }: RawCartVolume): CartVolume => ({
	purchasable: true,
	...volume,
	price: price ?? { price: 0 }
});

export type RawLibraryEntry = Omit<RawSerie, 'volumes'> & { volumes?: number; chapters?: number };

/** Lists of the library count volumes and chapters under names of their own. */
export function toLibraryEntry({ volumes, chapters, ...raw }: RawLibraryEntry): LibraryEntry {
	const entry = toSerie<LibraryEntry>(raw);
	return {
		...entry,
		digitalVolumes: entry.digitalVolumes ?? volumes,
		digitalChapters: entry.digitalChapters ?? chapters,
		userData: entry.userData ?? {}
	};
}

type Contribution = Review | Comment | Thread;

export interface RawContribution {
	title?: string | null;
	reactions?: Partial<ReactionCounts>;
	userReaction?: Reaction | '';
	myReaction?: Reaction | '';
	series?: RawSummary;
	totalSubthreads?: number;
}

/** The service takes no longer ones, and a browser breaks endless ones into balanced lines for a minute. */
const LONGEST_TITLE = 300;
const LONGEST_NOTE = 1000;

/** A review, a comment or a thread. */
export function toContribution<T extends Contribution>(raw: RawContribution): T {
	const { title, reactions = {}, userReaction, myReaction, series, ...rest } = raw;
	const { total, ...counts } = reactions;
	const sum = Object.values(counts).reduce((a, b) => a + b, 0);
	return {
		...rest,
		...(title && { title: title.slice(0, LONGEST_TITLE) }),
		...(series && { series: toSummary(series) }),
		reactions: { ...counts, total: total ?? sum },
		userReaction: userReaction || myReaction || undefined
	} as Contribution as T;
}

export type RawNotification = Omit<Notification, 'data'> & Partial<Pick<Notification, 'data'>>;

export const toNotification = ({
	data = {},
	title,
	text,
	...notification
}: RawNotification): Notification => ({
	...notification,
	title: title?.slice(0, LONGEST_TITLE),
	text: text?.slice(0, LONGEST_NOTE),
	data
});

interface RawCreator extends Partial<Omit<PlaylistCreator, '_id'>> {
	username?: string;
	entityId?: { _id?: string; username?: string; name?: string; profileImage?: string };
}

export interface RawPlaylist extends Omit<Playlist, 'series' | 'createdBy' | 'seriesNumber'> {
	/** The series in full, or how many there are. */
	series?: RawSerie[] | number;
	countSeries?: number;
	/** Nothing when whoever made it has left. */
	createdBy?: RawCreator | null;
	createdByVorlan?: boolean;
}

export function toPlaylist(raw: RawPlaylist): Playlist {
	const { series, countSeries, createdBy, createdByVorlan, image, ...playlist } = raw;
	const { entityKind = createdByVorlan ? 'Vorlan' : 'User', entityId, ...named } = createdBy ?? {};
	const { _id, username, name, profileImage } = { ...named, ...entityId };
	const isList = Array.isArray(series);
	return {
		...playlist,
		seriesCovers: playlist.seriesCovers ?? [],
		// Both words were once stored in place of a picture.
		image: image === 'err' ? undefined : image,
		createdBy: {
			_id,
			entityKind,
			name: username ?? name ?? (entityKind === 'Vorlan' ? 'Vorlan' : ''),
			profileImage: profileImage === 'default' ? undefined : profileImage
		},
		seriesNumber: isList ? series.length : (series ?? countSeries ?? 0),
		...(isList && { series: changeEach(series, toSerie<Serie>) })
	};
}

export type RawUser<T extends Partial<User> = User> = Omit<T, 'favoriteSeries'> & {
	favoriteSeries?: RawSerie[];
};

export function toUser<T extends Partial<User> = User>(raw: RawUser<T>): T {
	const favoriteSeries = raw.favoriteSeries && changeEach(raw.favoriteSeries, toSerie<Serie>);
	return { ...raw, ...(favoriteSeries && { favoriteSeries }) } as unknown as T;
}

export type RawActivity = Omit<Activity, 'content'> & {
	content: Omit<ActivityContent, 'series'> & { series?: RawSerie[] };
};
