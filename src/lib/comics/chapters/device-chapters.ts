/**
 * Downloaded chapters. Each has a directory with "chapterData.json" and one file per page, named by page
 * number. The directory of the series contains "serieData.json".
 */
import { decode } from '#lib/core/api/decode.ts';
import { path } from '#lib/core/api/request.ts';
import { toSerie, type RawSerie } from '#lib/core/api/shapes.ts';
import {
	DOWNLOADED_SERIES_PATH,
	filesOf,
	listLibraryDir,
	readLibraryFile,
	readLibraryJson
} from '#lib/core/files.ts';
import type { Position, ReadableChapter, Serie } from '#lib/core/records.ts';

export type ChapterPlace = Pick<Position, 'volume' | 'chapter'>;

/** Content of "chapterData.json": the chapter record of the service with the URLs of its pages. */
export interface ChapterFile extends Omit<ReadableChapter, 'pages' | 'readerToken'> {
	pagesLink: string[];
	downloaded: true;
	/**
	 * Set if the file was written after all pages. Older versions of the app wrote it before downloading
	 * them, and skipped pages that failed to load.
	 */
	whole?: true;
}

/** Downloaded page. Its file may be missing or damaged in a chapter from an older version of the app. */
export interface DevicePage {
	path: string;
	/** URL of the page. */
	link: string;
}

export const serieFolder = (pathName: string) => DOWNLOADED_SERIES_PATH + path`/${pathName}`;
export const chapterFolder = (pathName: string, { volume, chapter }: ChapterPlace) =>
	serieFolder(pathName) + path`/${volume}/${chapter}`;

/** Returns undefined if the file is missing or damaged. */
export async function readDeviceSerie(pathName: string): Promise<Serie | undefined> {
	const text = await readLibraryJson<string>(`${serieFolder(pathName)}/serieData.json`, false);
	try {
		// Older versions of the app stored the unconverted response.
		return text ? toSerie(decode(text) as RawSerie) : undefined;
	} catch {
		return undefined;
	}
}

/** Returns undefined if the file is missing or damaged. */
export async function readChapterFile(
	pathName: string,
	place: ChapterPlace
): Promise<ChapterFile | undefined> {
	const path = `${chapterFolder(pathName, place)}/chapterData.json`;
	const file = await readLibraryJson<ChapterFile>(path);
	return file?.pagesLink?.length ? file : undefined;
}

/** Returns undefined if no page is stored. */
export async function readDeviceChapter(pathName: string, place: ChapterPlace) {
	const folder = chapterFolder(pathName, place);
	const file = await readChapterFile(pathName, place);
	if (!file) return undefined;
	if (!file.whole && (await listNumbered(folder)).length === 0) return undefined;
	const { pagesLink, whole: _, ...chapter } = file;
	const pages = pagesLink.map((link, index): DevicePage => ({
		path: `${folder}/${index + 1}`,
		link
	}));
	return { ...chapter, pages, downloaded: true };
}

/** Lists the files or directories whose names are numbers: volumes, chapters or pages. */
export async function listNumbered(folder: string) {
	return filesOf(await listLibraryDir(folder))
		.filter(({ name }) => /^\d+$/.test(name))
		.map(({ name, size }) => ({ number: Number(name), size }))
		.sort((a, b) => a.number - b.number);
}

export async function readDevicePage(path: string): Promise<Blob | undefined> {
	const file = await readLibraryFile(path);
	if (typeof file !== 'string') return file;
	// `fetch` decodes base64 off the main thread.
	return (await fetch(`data:application/zip;base64,${file}`)).blob();
}
