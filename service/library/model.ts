export type Position = { volume: number; chapter: number; page: number };

export type ReadingStatus = 'reading' | 'pause' | 'drop' | 'planToRead' | 'completed';

export interface LibraryRecord {
	_id: string;
	userId: string;
	pathName: string;
	status: ReadingStatus;
	format: ('digital' | 'paper')[];
	/** Missing until the first page has been read. */
	progress?: Position;
	lastRead?: Position;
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

export class LibraryRecords {
	library: LibraryRecord[] = [];
	wishlists: WishRecord[] = [];
	/** IDs of the genres and categories that each user chose in the welcome screens. */
	preferences: Record<string, string[]> = {};
}
