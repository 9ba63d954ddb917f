import type { SerieSummary } from './summaries.ts';

export interface Position {
	volume: number;
	chapter: number;
	/** Starts at 1; 0 means that the chapter hasn't been opened. */
	page: number;
}

export type ReadingStatus = 'reading' | 'pause' | 'drop' | 'planToRead' | 'completed';
export type LibraryFormat = 'digital' | 'paper';

/** The user's library record of a series. Empty if the series isn't in the library. */
export interface LibraryUserData {
	status?: ReadingStatus;
	/** Furthest position reached. */
	progress?: Position;
	/** Last position read. */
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
	/** Series that the user recommends to readers of this one. */
	userAdvices?: SerieSummary[];
}

export interface OwnedEdition {
	name: string;
	volumes: { number: number; status?: 'read' | 'not_read' }[];
}

/** Volume numbers of a series on the user's wishlist. */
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
	/** Number of the user's series in this genre. */
	number: number;
	/** Path names of these series, if known. */
	series: string[];
}

/** Statistics of the whole library by name. */
export type LibraryStats = Record<string, number>;

/** Current settings of the reader. */
export interface ReaderSettings {
	doublePage: boolean;
	verticalScroll: boolean;
	/** True for right-to-left reading. */
	toLeft: boolean;
	/** Zoom factor that fits pages to the screen's width, or false. */
	hozFill: number | false;
	animationOn: boolean;
	borderCut: boolean;
	textureOn: boolean;
	doublePageShadowOn: boolean;
	bgColor: 'black' | 'white' | 'vorlan';
	hideInterface: 'click' | 'mouse';
	/** Whether the magnifier is displayed. */
	zoom: boolean;
	/** Whether the magnifier follows the pointer. */
	followMouse: boolean;
}

/** Reader settings of a series, as saved by the service. */
export interface SavedReaderSettings {
	/** "sx" is right-to-left, "dx" left-to-right. */
	direction: 'sx' | 'dx';
	layout: 'single' | 'double';
	flow: 'horizontal' | 'vertical';
	animation: boolean;
	border: boolean;
	background: ReaderSettings['bgColor'];
	texture: boolean;
	shadow: boolean;
}
