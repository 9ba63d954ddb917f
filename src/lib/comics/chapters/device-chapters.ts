/**
 * Chapters kept on the device. Each has a folder with its record, "chapterData.json", and one file a
 * page, named by its number; beside the volumes lies the record of their series, "serieData.json".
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

/** What "chapterData.json" holds: a chapter as the service told it, with its pages' addresses. */
export interface ChapterFile extends Omit<ReadableChapter, 'pages' | 'readerToken'> {
	pagesLink: string[];
	downloaded: true;
	/** It was written after all pages. Earlier versions of the app wrote it first. */
	whole?: true;
}

/** The file of a page. */
export interface DevicePage {
	path: string;
}

export const serieFolder = (pathName: string) => DOWNLOADED_SERIES_PATH + path`/${pathName}`;
export const chapterFolder = (pathName: string, { volume, chapter }: ChapterPlace) =>
	serieFolder(pathName) + path`/${volume}/${chapter}`;
/** `number` counts from 1. */
export const devicePage = (pathName: string, place: ChapterPlace, number: number): DevicePage => ({
	path: `${chapterFolder(pathName, place)}/${number}`
});

/** Nothing when its record is damaged. */
export async function readDeviceSerie(pathName: string): Promise<Serie | undefined> {
	const text = await readLibraryJson<string>(`${serieFolder(pathName)}/serieData.json`, false);
	try {
		// Earlier versions of the app stored what the service had sent.
		return text ? toSerie(decode(text) as RawSerie) : undefined;
	} catch {
		return undefined;
	}
}

/** Nothing unless all its pages are there. */
export async function readDeviceChapter(pathName: string, place: ChapterPlace) {
	const folder = chapterFolder(pathName, place);
	const file = await readLibraryJson<Partial<ChapterFile>>(`${folder}/chapterData.json`);
	const { pagesLink = [], whole, ...chapter } = file ?? {};
	if (!file || pagesLink.length === 0) return undefined;
	if (!whole && (await listNumbered(folder)).length < pagesLink.length) return undefined;
	const pages: DevicePage[] = pagesLink.map((_, index) => devicePage(pathName, place, index + 1));
	return { ...chapter, pages, downloaded: true };
}

/** What is named by a number in a folder: the volumes of a series, their chapters, or their pages. */
export async function listNumbered(folder: string) {
	return filesOf(await listLibraryDir(folder))
		.filter(({ name }) => /^\d+$/.test(name))
		.map(({ name, size }) => ({ number: Number(name), size }))
		.sort((a, b) => a.number - b.number);
}

/** A page as the service sent it. */
export async function readDevicePage({ path }: DevicePage): Promise<Blob | undefined> {
	const file = await readLibraryFile(path);
	if (typeof file !== 'string') return file;
	// The browser decodes such an address off the main thread.
	return (await fetch(`data:application/zip;base64,${file}`)).blob();
}
