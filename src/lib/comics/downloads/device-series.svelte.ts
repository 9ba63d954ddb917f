import { SvelteMap } from 'svelte/reactivity';
import { DOWNLOADED_SERIES_PATH, listLibraryDir, removeLibraryDir } from '#lib/core/files.ts';
import type { Serie } from '#lib/core/records.ts';
import { chapterFolder, readDeviceSerie, serieFolder } from '../chapters/device-chapters.ts';
import type { ChapterPlace } from '../chapters/device-chapters.ts';

export interface DownloadedChapter {
	number: number;
	pages: number;
	/** In bytes, as all sizes here. */
	size: number;
}

export interface DownloadedVolume {
	number: number;
	/** In the order of their numbers, and never empty. */
	chapters: DownloadedChapter[];
}

/** A series as the service told it when a chapter was last downloaded, and what is on the device. */
export interface DownloadedSerie extends Serie {
	downloadedVolumes: DownloadedVolume[];
	usage: { chapters: number; size: number };
}

const series = new SvelteMap<string, DownloadedSerie>();
let known = $state(false);

/** Nothing until the device has been read. */
export const downloadedSeries = (): DownloadedSerie[] | undefined =>
	known ? [...series.values()] : undefined;
export const downloadedSerie = (pathName: string) => series.get(pathName);
export const isKnown = () => known;
/** Bytes of all chapters. */
export const downloadsSize = () =>
	[...series.values()].reduce((sum, { usage }) => sum + usage.size, 0);

export const isDownloaded = (pathName: string, { volume, chapter }: ChapterPlace) =>
	series
		.get(pathName)
		?.downloadedVolumes.find(({ number }) => number === volume)
		?.chapters.some(({ number }) => number === chapter) ?? false;

const entriesOf = async (folder: string) => {
	const { result } = await listLibraryDir(folder);
	return 'files' in result ? result.files : [];
};
const numbered = async (folder: string) =>
	(await entriesOf(folder))
		.filter(({ name }) => /^\d+$/.test(name))
		.map((entry) => ({ ...entry, number: Number(entry.name) }))
		.sort((a, b) => a.number - b.number);

export async function readDevice(): Promise<void> {
	const folders = await entriesOf(DOWNLOADED_SERIES_PATH);
	await Promise.all(
		folders
			.filter(({ type }) => type === 'directory')
			.map(({ name }) => readSerie(decodeURIComponent(name)))
	);
	known = true;
}

export async function readSerie(pathName: string): Promise<void> {
	const serie = await readDeviceSerie(pathName);
	const folder = serieFolder(pathName);
	const downloadedVolumes = await Promise.all(
		(await numbered(folder)).map(async (volume) => ({
			number: volume.number,
			chapters: await Promise.all(
				(await numbered(`${folder}/${volume.name}`)).map(async (chapter) => {
					const pages = await numbered(`${folder}/${volume.name}/${chapter.name}`);
					const size = pages.reduce((sum, page) => sum + page.size, 0);
					return { number: chapter.number, pages: pages.length, size };
				})
			)
		}))
	);
	const chapters = downloadedVolumes.flatMap((volume) => volume.chapters);
	if (!serie || chapters.length === 0) {
		series.delete(pathName);
		return;
	}
	const size = chapters.reduce((sum, chapter) => sum + chapter.size, 0);
	series.set(pathName, {
		...serie,
		downloadedVolumes,
		usage: { chapters: chapters.length, size }
	});
}

export async function removeFromDevice(pathName: string, places?: ChapterPlace[]): Promise<void> {
	const folders = places?.map((place) => chapterFolder(pathName, place)) ?? [serieFolder(pathName)];
	await Promise.all(folders.map(removeLibraryDir));
	await readSerie(pathName);
}
