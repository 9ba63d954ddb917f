import type { DevicePage } from '#lib/comics/chapters/device-chapters.ts';
import type {
	LibraryUserData,
	Position,
	ReadableChapter,
	SerieInfo,
	Volume
} from '#lib/core/records.ts';

/** Data that the reader needs to open a chapter. */
export interface ReaderData {
	/**
	 * Why the chapter can't be read: 401 another device is reading, 403 not bought, 404 not downloaded, 409
	 * not released.
	 */
	error?: { statusCode: 401 | 403 | 404 | 409; data: string };
	serie: ReaderSerie;
	/** Pending response with the current record of the series, if a downloaded chapter was opened first. */
	update?: Promise<SerieWithStats | null | undefined>;
}

export type SerieWithStats = Pick<ReaderSerie, 'info' | 'myStats' | 'recordKnown'>;

export interface ReaderSerie {
	info: SerieInfo;
	volume: Volume;
	chapter: ReaderChapter;
	/** The user's library record; empty if the series isn't in the library. */
	myStats: LibraryUserData;
	/** False if `myStats` may be incomplete, because it comes from the device. */
	recordKnown: boolean;
	/** Requested position. `pageChange` is false if the current page should stay. */
	reading: Position & { pageChange: boolean };
}

export interface ReaderChapter extends Omit<ReadableChapter, 'pages'> {
	/** The pages that the user can read. A preview contains only the first ones. */
	pages: PageSource[];
	downloaded: boolean;
	firstPageLeft?: boolean;
	/** Changes whenever the chapter is loaded again. */
	unique: string;
}

/** URL of a page, or its downloaded file. */
export type PageSource = string | DevicePage;

/** Panels at the end of a chapter. At most one of them is open. */
export type EndFlag = 'chapterEndGateOpen' | 'previewEndReached' | 'chapterEndReached';
