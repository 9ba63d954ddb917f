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
	 * them.
	 */
	whole?: true;
}

/** File of a downloaded page. */
export interface DevicePage {
	path: string;
}

export const serieFolder = (pathName: string) => DOWNLOADED_SERIES_PATH + path`/${pathName}`;
export const chapterFolder = (pathName: string, { volume, chapter }: ChapterPlace) =>
	serieFolder(pathName) + path`/${volume}/${chapter}`;
/** `number` starts at 1. */
export const devicePage = (pathName: string, place: ChapterPlace, number: number): DevicePage => ({
	path: `${chapterFolder(pathName, place)}/${number}`
});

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

/** Returns undefined if any page is missing. */
export async function readDeviceChapter(pathName: string, place: ChapterPlace) {
	const folder = chapterFolder(pathName, place);
	const file = await readLibraryJson<Partial<ChapterFile>>(`${folder}/chapterData.json`);
	const { pagesLink = [], whole, ...chapter } = file ?? {};
	if (!file || pagesLink.length === 0) return undefined;
	if (!whole && (await listNumbered(folder)).length < pagesLink.length) return undefined;
	const pages: DevicePage[] = pagesLink.map((_, index) => devicePage(pathName, place, index + 1));
	return { ...chapter, pages, downloaded: true };
}

/** Lists the files or directories whose names are numbers: volumes, chapters or pages. */
export async function listNumbered(folder: string) {
	return filesOf(await listLibraryDir(folder))
		.filter(({ name }) => /^\d+$/.test(name))
		.map(({ name, size }) => ({ number: Number(name), size }))
		.sort((a, b) => a.number - b.number);
}

export async function readDevicePage({ path }: DevicePage): Promise<Blob | undefined> {
	const file = await readLibraryFile(path);
	if (typeof file !== 'string') return file;
	// `fetch` decodes base64 off the main thread.
	return (await fetch(`data:application/zip;base64,${file}`)).blob();
}
