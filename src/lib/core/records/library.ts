import type { SerieSummary } from './summaries.ts';

export interface Position {
	volume: number;
	chapter: number;
	/** From 1; 0 before the first page. */
	page: number;
}

export type ReadingStatus = 'reading' | 'pause' | 'drop' | 'planToRead' | 'completed';
export type LibraryFormat = 'digital' | 'paper';

/** The user's record of one series; empty when the series is not in the library. */
export interface LibraryUserData {
	status?: ReadingStatus;
	/** The furthest position reached. */
	progress?: Position;
	/** The position read last. */
	lastRead?: Position;
	readerSettings?: SavedReaderSettings;
	dateAdded?: string;
	format?: LibraryFormat[];
	digitalFormat?: boolean;
	paperFormat?: boolean;
	purchased?: { volume: number }[];
	paperEditions?: OwnedEdition[];
	vote?: number;
	wishlist?: Wishlist;
	bookmarks?: unknown[];
	/** The series that the user advised to readers of this one. */
	userAdvices?: SerieSummary[];
}

export interface OwnedEdition {
	name: string;
	volumes: { number: number; status?: 'read' | 'not_read' }[];
}

/** Wished volumes of one series, by number. */
export interface Wishlist {
	digital?: number[];
	paper?: WishedEdition[];
}

export interface WishedEdition {
	edition: string;
	number: number[];
}

export interface WishlistEntry extends SerieSummary, Required<Wishlist> {
	category?: string;
}

export interface OwnedGenre {
	name: string;
	/** Paths of the user's series of the genre. */
	series: string[];
}

/** Figures of the whole library, by name. */
export type LibraryStats = Record<string, number>;

/** The reader's settings while reading. */
export interface ReaderSettings {
	doublePage: boolean;
	verticalScroll: boolean;
	/** Reading goes from right to left. */
	toLeft: boolean;
	/** The factor by which pages fill the width. */
	hozFill: number | false;
	animationOn: boolean;
	borderCut: boolean;
	textureOn: boolean;
	doublePageShadowOn: boolean;
	bgColor: 'black' | 'white' | 'vorlan';
	hideInterface: 'click' | 'mouse';
	/** The magnifier is shown. */
	zoom: boolean;
	/** The magnifier follows the pointer. */
	followMouse: boolean;
}

/** The reader's settings as the library keeps them for one series. */
export interface SavedReaderSettings {
	/** "sx" reads from right to left. */
	direction: 'sx' | 'dx';
	layout: 'single' | 'double';
	flow: 'horizontal' | 'vertical';
	animation: boolean;
	border: boolean;
	background: ReaderSettings['bgColor'];
	texture: boolean;
	shadow: boolean;
}
