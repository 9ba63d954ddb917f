import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import { getSerie } from '#lib/core/api/series.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import {
	deleteLibraryFile,
	DOWNLOADED_SERIES_PATH,
	filesOf,
	listLibraryDir,
	readLibraryJson,
	removeLibraryDir,
	writeLibraryJson
} from '#lib/core/files.ts';
import type { Serie } from '#lib/core/records.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import {
	chapterFolder,
	listNumbered,
	readDeviceChapter,
	readDeviceSerie,
	serieFolder,
	type ChapterPlace
} from '../chapters/device-chapters.ts';
import { loadUserData, cachedSerie } from '../serie/user-records.ts';
import { withFolderLock } from './folder-lock.ts';

export interface DownloadedChapter {
	number: number;
	pages: number;
	/** File size in bytes. */
	size: number;
}

export interface DownloadedVolume {
	number: number;
	/** Sorted by number; never empty. */
	chapters: DownloadedChapter[];
}

/**
 * Series with downloaded chapters: its record, the user's library record and the disk usage. It is cached
 * in "serieData.json", so that the app doesn't have to read all page files on startup.
 */
export interface DownloadedSerie extends Serie {
	downloadedVolumes: DownloadedVolume[];
	usage: { chapters: number; size: number };
}

const series = new SvelteMap<string, DownloadedSerie>();
let known = $state(false);

/** Undefined until the files have been read. */
export const downloadedSeries = (): DownloadedSerie[] | undefined =>
	known ? [...series.values()] : undefined;
export const downloadedSerie = (pathName: string) => series.get(pathName);
export const isDeviceKnown = () => known;

/** Total size of all downloaded chapters in bytes. */
export const downloadsSize = () =>
	[...series.values()].reduce((sum, { usage }) => sum + usage.size, 0);

export const placesOf = (pathName: string): ChapterPlace[] =>
	(series.get(pathName)?.downloadedVolumes ?? []).flatMap(({ number, chapters }) =>
		chapters.map((chapter) => ({ volume: number, chapter: chapter.number }))
	);

const isAt =
	({ volume, chapter }: ChapterPlace) =>
	(other: ChapterPlace) =>
		other.volume === volume && other.chapter === chapter;

export const isDownloaded = (pathName: string, { volume, chapter }: ChapterPlace) =>
	series
		.get(pathName)
		?.downloadedVolumes.find(({ number }) => number === volume)
		?.chapters.some(({ number }) => number === chapter) ?? false;

type IsQueued = (pathName: string, place?: ChapterPlace) => boolean;

/** Reads the "serieData.json" of every series. */
export async function readRecords(): Promise<[pathName: string, SerieRecord][]> {
	const names = filesOf(await listLibraryDir(DOWNLOADED_SERIES_PATH))
		.filter(({ type }) => type === 'directory')
		.map(({ name }) => decodeURIComponent(name));
	return Promise.all(names.map(async (pathName) => [pathName, await readRecord(pathName)]));
}

/** Initialises the list of downloads. Incomplete chapters that aren't in the queue are deleted. */
export async function readDevice(
	records: [pathName: string, SerieRecord][],
	isQueued: IsQueued
): Promise<void> {
	const untold = records.map(async ([pathName, record]) => {
		const volumes = record?.downloadedVolumes;
		// Records of older app versions lack the list of volumes.
		if (!volumes) return put(pathName, await readSerie(pathName, record, isQueued));
		series.set(pathName, withVolumes({ ...nameless(pathName), ...record }, volumes));
	});
	await Promise.all(untold);
	known = true;
}

/** Compares the cached records with the actual files. Slow, so it runs after startup. */
export async function verifyDownloads(isQueued: IsQueued): Promise<void> {
	const look = async (told: DownloadedSerie) => {
		const { pathName, usage } = told;
		const found = await readSerie(pathName, told, isQueued);
		const isSame = found?.usage.chapters === usage.chapters && found.usage.size === usage.size;
		// The result is ignored if a download has changed the series during the check.
		if (!isSame && series.get(pathName) === told) put(pathName, found);
	};
	await Promise.all([...series.values()].map(look));
}

/** Reloads a series after another browser tab has changed its downloads. */
export async function reloadDownloads(pathName: string, isQueued: IsQueued): Promise<void> {
	if (known) put(pathName, await readSerie(pathName, await readRecord(pathName), isQueued));
}

function put(pathName: string, serie: DownloadedSerie | undefined): void {
	if (serie) series.set(pathName, serie);
	else series.delete(pathName);
}

/**
 * Call it when the user has changed. Guests can't have downloads, so their empty list counts as loaded.
 */
export const expectDownloads = (expected: boolean) => void (known = !expected);

type SerieRecord = Partial<DownloadedSerie> | undefined;
const readRecord = (pathName: string): Promise<SerieRecord> => readDeviceSerie(pathName);

async function readSerie(
	pathName: string,
	record: SerieRecord,
	isQueued: IsQueued
): Promise<DownloadedSerie | undefined> {
	const folder = serieFolder(pathName);
	const volumes = (await listNumbered(folder)).map(async ({ number: volume }) => {
		const told = record?.downloadedVolumes?.find(({ number }) => number === volume)?.chapters;
		const chapters = (await listNumbered(`${folder}/${volume}`)).map(
			async ({ number: chapter }) =>
				told?.find(({ number }) => number === chapter) ??
				(isQueued(pathName, { volume, chapter })
					? undefined
					: await measure(pathName, { volume, chapter }))
		);
		return { number: volume, chapters: (await Promise.all(chapters)).filter((one) => !!one) };
	});
	const downloaded = (await Promise.all(volumes)).filter(({ chapters }) => chapters.length > 0);
	if (downloaded.length === 0) {
		void removeEmptyFolders(pathName);
		return undefined;
	}
	if (!record?.pathName) void repair(pathName);
	return withVolumes({ ...nameless(pathName), ...record }, downloaded);
}

async function measure(
	pathName: string,
	place: ChapterPlace
): Promise<DownloadedChapter | undefined> {
	if (!(await readDeviceChapter(pathName, place))) {
		void removeRemains(pathName, place);
		return undefined;
	}
	const pages = await listNumbered(chapterFolder(pathName, place));
	const size = pages.reduce((sum, page) => sum + page.size, 0);
	return { number: place.chapter, pages: pages.length, size };
}

/** Fallback for a damaged record, so that the user can still see and delete the downloads. */
const nameless = (pathName: string): Serie => ({
	pathName,
	title: { it: pathName.replaceAll('-', ' '), jp: '', en: '' },
	coverImage: '',
	genres: [],
	subgenres: [],
	authors: [],
	editors: []
});

async function repair(pathName: string): Promise<void> {
	const answer = get(offlineNavigation) ? undefined : await getSerie(pathName);
	const serie = series.get(pathName);
	if (serie && answer && !answer.error) await keep({ ...serie, ...answer.data });
}

function withVolumes(serie: Serie, volumes: DownloadedVolume[]): DownloadedSerie {
	const byNumber = (a: { number: number }, b: { number: number }) => a.number - b.number;
	const downloadedVolumes = volumes
		.filter(({ chapters }) => chapters.length > 0)
		.map(({ number, chapters }) => ({ number, chapters: chapters.toSorted(byNumber) }))
		.sort(byNumber);
	const chapters = downloadedVolumes.flatMap((volume) => volume.chapters);
	const size = chapters.reduce((sum, chapter) => sum + chapter.size, 0);
	return { ...serie, downloadedVolumes, usage: { chapters: chapters.length, size } };
}

const WRITES = 'records of downloaded series';

/** Updates the record of a series in memory and on the device. Returns true on failure. */
function keep(serie: DownloadedSerie): Promise<boolean> {
	const { pathName } = serie;
	series.set(pathName, serie);
	return enqueue(WRITES, async () => {
		const latest = series.get(pathName);
		return latest ? writeLibraryJson(`${serieFolder(pathName)}/serieData.json`, latest) : false;
	});
}

/** Adds a downloaded chapter, and updates the series' record and the user's library record. */
export function addChapter(
	serie: Serie,
	volume: number,
	chapter: DownloadedChapter
): Promise<boolean> {
	const volumes = series.get(serie.pathName)?.downloadedVolumes ?? [];
	const { chapters = [] } = volumes.find(({ number }) => number === volume) ?? {};
	const kept = chapters.filter(({ number }) => number !== chapter.number);
	const changed = { number: volume, chapters: [...kept, chapter] };
	const others = volumes.filter(({ number }) => number !== volume);
	const latest = { ...serie, userData: cachedSerie(serie).userData };
	return keep(withVolumes(latest, [...others, changed]));
}

/** Removes chapters from the records. Call it before deleting their files. */
export async function dropChapters(pathName: string, places: ChapterPlace[]): Promise<void> {
	const serie = series.get(pathName);
	if (!serie) return;
	const volumes = serie.downloadedVolumes.map(({ number, chapters }) => ({
		number,
		chapters: chapters.filter(
			(chapter) => !places.some(isAt({ volume: number, chapter: chapter.number }))
		)
	}));
	const changed = withVolumes(serie, volumes);
	if (changed.usage.chapters > 0) await keep(changed);
	else series.delete(pathName);
}

/**
 * Deletes "chapterData.json" first: if the app is closed in the middle, the remaining pages don't count
 * as a chapter.
 */
export function removeChapterFiles(pathName: string, place: ChapterPlace): Promise<void> {
	const folder = chapterFolder(pathName, place);
	return withFolderLock(folder, async () => {
		await deleteLibraryFile(`${folder}/chapterData.json`);
		await removeLibraryDir(folder);
	});
}

/** Deletes the files of an incomplete chapter, unless another browser tab is downloading it. */
async function removeRemains(pathName: string, place: ChapterPlace): Promise<void> {
	const folder = chapterFolder(pathName, place);
	await withFolderLock(folder, async () => {
		if (await readDeviceChapter(pathName, place)) return;
		const isRead = (await readLibraryJson(`${folder}/chapterData.json`, false)) !== undefined;
		if (isRead || (await lacks(folder, 'chapterData.json'))) await removeLibraryDir(folder);
	});
	await removeEmptyFolders(pathName);
}

/** Deletes the directories of volumes and series without chapters. */
export async function removeEmptyFolders(pathName: string): Promise<void> {
	await enqueue(WRITES, async () => {});
	const folder = serieFolder(pathName);
	await withFolderLock(folder, async () => {
		for (const { number } of await listNumbered(folder)) {
			if (!(await lacks(`${folder}/${number}`, /^/))) continue;
			await removeLibraryDir(`${folder}/${number}`);
			await removeLibraryDir(`${folder}/images/${number}`);
		}
		if (await lacks(folder, /^\d+$/)) await removeLibraryDir(folder);
	});
}

/** Returns true only if the directory could be listed and has no such file. */
async function lacks(folder: string, name: string | RegExp): Promise<boolean> {
	const listing = await listLibraryDir(folder);
	return !listing.error && !filesOf(listing).some((file) => file.name.match(name));
}

// Keeps purchases and reading position in the stored record up to date for offline use.
subscribe('library', async ({ pathName, userData }) => {
	if (!series.has(pathName)) return;
	if (!userData && (await loadUserData(pathName)).error) return;
	const serie = series.get(pathName);
	if (serie) void keep({ ...serie, userData: cachedSerie(serie).userData });
});
