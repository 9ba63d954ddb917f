/**
 * Chapters kept on the device. Each has a folder with its record, "chapterData.json", and one file a
 * page, named by its number; beside the volumes lies the record of their series, "serieData.json".
 */
import { path } from '#lib/core/api/request.ts';
import { toSerie, type RawSerie } from '#lib/core/api/shapes.ts';
import {
	DOWNLOADED_SERIES_PATH,
	listLibraryDir,
	readLibraryFile,
	readLibraryJson
} from '#lib/core/files.ts';
import type { Position, ReadableChapter, Serie } from '#lib/core/records.ts';

export type ChapterPlace = Pick<Position, 'volume' | 'chapter'>;

/** What "chapterData.json" holds: a chapter as the service told it, with its pages' addresses. */
export interface ChapterFile extends Omit<ReadableChapter, 'pages' | 'readerToken'> {
	pagesLink: string[];
	downloaded: true;
}

/** A page's file in its chapter's folder. */
export interface DevicePage {
	name: string;
}

export const serieFolder = (pathName: string) => DOWNLOADED_SERIES_PATH + path`/${pathName}`;
export const chapterFolder = (pathName: string, { volume, chapter }: ChapterPlace) =>
	serieFolder(pathName) + path`/${volume}/${chapter}`;

export async function readDeviceSerie(pathName: string): Promise<Serie | undefined> {
	const raw = await readLibraryJson<RawSerie>(`${serieFolder(pathName)}/serieData.json`);
	return raw && toSerie(raw);
}

/** Nothing while pages are missing: a running download already has its folder. */
export async function readDeviceChapter(pathName: string, place: ChapterPlace) {
	const folder = chapterFolder(pathName, place);
	const listing = await listLibraryDir(folder);
	if (listing.error) return undefined;
	const file = await readLibraryJson<Partial<ChapterFile>>(`${folder}/chapterData.json`);
	const pages: DevicePage[] = listing.result.files
		.filter(({ name }) => /^\d+$/.test(name))
		.sort((a, b) => Number(a.name) - Number(b.name))
		.map(({ name }) => ({ name }));
	if (!file || pages.length === 0 || pages.length !== file.pagesLink?.length) return undefined;
	const { pagesLink: _, ...chapter } = file;
	return { ...chapter, pages, downloaded: true };
}

/** The file of a page, as the service sent it. */
export async function readDevicePage(
	pathName: string,
	place: ChapterPlace,
	{ name }: DevicePage
): Promise<Blob | undefined> {
	const file = await readLibraryFile(`${chapterFolder(pathName, place)}/${name}`);
	if (typeof file !== 'string') return file;
	// The browser decodes such an address off the main thread.
	return (await fetch(`data:application/zip;base64,${file}`)).blob();
}
