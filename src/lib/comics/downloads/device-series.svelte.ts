import { SvelteMap } from 'svelte/reactivity';
import { get } from 'svelte/store';
import { getSerie } from '#lib/core/api/series.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import {
	deleteLibraryFile,
	DOWNLOADED_SERIES_PATH,
	filesOf,
	listLibraryDir,
	removeLibraryDir,
	writeLibraryJson
} from '#lib/core/files.ts';
import type { Chapter, Serie } from '#lib/core/records.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { isBought } from '#lib/core/series.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import {
	chapterFolder,
	listNumbered,
	readChapterFile,
	readDeviceSerie,
	serieFolder,
	type ChapterPlace
} from '../chapters/device-chapters.ts';
import { loadUserData, cachedSerie, withUserData } from '../serie/user-records.ts';
import { withFolderLock } from './folder-lock.ts';

export interface DownloadedChapter {
	number: number;
	pages: number;
	/** File size in bytes. */
	size: number;
	/** Set if an older version of the app has skipped pages or stored error messages in place of them. */
	incomplete?: true;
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

/** Ignores the volume, because the chapter may have moved to another one since the download. */
export const isDownloaded = (pathName: string, { chapter }: Pick<ChapterPlace, 'chapter'>) =>
	series
		.get(pathName)
		?.downloadedVolumes.some(({ chapters }) => chapters.some(({ number }) => number === chapter)) ??
	false;

type IsQueued = (pathName: string, place?: ChapterPlace) => boolean;

export interface IncompleteChapter {
	pathName: string;
	place: ChapterPlace;
}

export const listIncompleteChapters = (): IncompleteChapter[] =>
	[...series.values()].flatMap(({ pathName, downloadedVolumes }) =>
		downloadedVolumes.flatMap(({ number: volume, chapters }) =>
			chapters
				.filter(({ incomplete }) => incomplete)
				.map(({ number: chapter }) => ({ pathName, place: { volume, chapter } }))
		)
	);

/** Returns the path names of all series with files on the device. */
export const listSeries = async (): Promise<string[]> =>
	filesOf(await listLibraryDir(DOWNLOADED_SERIES_PATH))
		.filter(({ type }) => type === 'directory')
		.map(({ name }) => decodeURIComponent(name));

/** Returns all chapters with files on the device, also those that can't be read yet. */
export async function listChapters(pathName: string): Promise<ChapterPlace[]> {
	const folder = serieFolder(pathName);
	const volumes = (await listNumbered(folder)).map(async ({ number: volume }) => {
		const chapters = await listNumbered(`${folder}/${volume}`);
		return chapters.map(({ number: chapter }) => ({ volume, chapter }));
	});
	return (await Promise.all(volumes)).flat();
}

/** Reads the "serieData.json" of every series. */
export const readRecords = async (): Promise<[pathName: string, SerieRecord][]> =>
	Promise.all((await listSeries()).map(async (pathName) => [pathName, await readRecord(pathName)]));

/**
 * Initialises the list of downloads. Returns the path names of the series whose files weren't listed,
 * because their records contain the chapters.
 */
export async function readDevice(
	records: [pathName: string, SerieRecord][],
	isQueued: IsQueued
): Promise<string[]> {
	const unverified: string[] = [];
	const reading = records.map(async ([pathName, record]) => {
		const volumes = record?.downloadedVolumes;
		// Records of older app versions lack the list of volumes.
		if (!volumes?.length) return put(pathName, await readSerie(pathName, record, isQueued));
		series.set(pathName, withVolumes({ ...nameless(pathName), ...record }, volumes));
		unverified.push(pathName);
	});
	await Promise.all(reading);
	known = true;
	return unverified;
}

/** Compares the stored lists of chapters with the actual files. Slow, so it runs after startup. */
export async function verifyDownloads(pathNames: string[], isQueued: IsQueued): Promise<void> {
	const verify = async (pathName: string) => {
		const listed = series.get(pathName);
		if (!listed) return;
		const found = await readSerie(pathName, listed, isQueued);
		const { usage } = listed;
		const isSame = found?.usage.chapters === usage.chapters && found.usage.size === usage.size;
		// The result is ignored if a download has changed the series during the check.
		if (!isSame && series.get(pathName) === listed) put(pathName, found);
	};
	await Promise.all(pathNames.map(verify));
}

/** Reloads a series after another browser tab has changed its downloads. */
export async function reloadDownloads(pathName: string, isQueued: IsQueued): Promise<void> {
	if (!known) return;
	const serie = await readSerie(pathName, await readRecord(pathName), isQueued);
	if (serie) series.set(pathName, serie);
	else series.delete(pathName);
}

/** Also stores the list of chapters, so that the next start doesn't have to read their directories. */
function put(pathName: string, serie: DownloadedSerie | undefined): void {
	if (serie) void saveSerie(serie);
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
		const stored = record?.downloadedVolumes?.find(({ number }) => number === volume)?.chapters;
		const chapters = (await listNumbered(`${folder}/${volume}`)).map(
			async ({ number: chapter }) =>
				stored?.find(({ number, incomplete }) => number === chapter && !incomplete) ??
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
	const [file, pages] = await Promise.all([
		readChapterFile(pathName, place),
		listNumbered(chapterFolder(pathName, place))
	]);
	if (!file) {
		void removeRemains(pathName, place);
		return undefined;
	}
	if (pages.length === 0) return undefined;
	const { pagesLink, whole, totalPagesSize = 0 } = file;
	const size = pages.reduce((sum, page) => sum + page.size, 0);
	const incomplete = !whole && (pages.length < pagesLink.length || size < totalPagesSize);
	return { number: place.chapter, pages: pages.length, size, ...(incomplete && { incomplete }) };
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
	if (answer && !answer.error) renewRecord(answer.data);
}

const byNumber = (a: { number: number }, b: { number: number }) => a.number - b.number;

/** Updates the stored record of a series. */
export function renewRecord(latest: Serie): void {
	const serie = series.get(latest.pathName);
	if (serie) void saveSerie(withUserData(keepUnlisted({ ...serie, ...latest })));
}

const numbersOf = (volumes: { chapters?: { number: number }[] }[]) =>
	new Set(volumes.flatMap(({ chapters = [] }) => chapters.map(({ number }) => number)));

/**
 * Adds the chapters of downloaded or bought volumes that only the stored record lists, because the volume
 * was taken off sale. The reader only opens listed chapters.
 */
function keepUnlisted(serie: DownloadedSerie): DownloadedSerie {
	const stored = series.get(serie.pathName)?.volumes;
	const { volumes, downloadedVolumes } = serie;
	if (!stored || !volumes) return serie;
	const listed = numbersOf(volumes);
	const downloaded = numbersOf(downloadedVolumes);
	const isOnDevice = ({ number }: Chapter) => downloaded.has(number);
	// Records of older app versions can contain volumes without chapters.
	const extended = stored.flatMap(({ chapters = [], ...volume }) => {
		const current = volumes.find(({ number }) => number === volume.number);
		const unlisted = chapters.filter(({ number }) => !listed.has(number));
		// Chapters withdrawn from a volume that is still on sale can only be opened if they are downloaded.
		const kept = current ? unlisted.filter(isOnDevice) : unlisted;
		const { userData } = cachedSerie(serie);
		const isReadable = isBought(userData, volume.number) || chapters.some(isOnDevice);
		if (kept.length === 0 || !isReadable) return [];
		const all = [...(current?.chapters ?? []), ...kept].sort(byNumber);
		return [{ ...volume, ...current, chapters: all }];
	});
	const others = volumes.filter(({ number }) => !extended.some((one) => one.number === number));
	return { ...serie, volumes: [...others, ...extended].sort(byNumber) };
}

function withVolumes(serie: Serie, volumes: DownloadedVolume[]): DownloadedSerie {
	const downloadedVolumes = volumes
		.filter(({ chapters }) => chapters.length > 0)
		.map(({ number, chapters }) => ({ number, chapters: chapters.toSorted(byNumber) }))
		.sort(byNumber);
	const chapters = downloadedVolumes.flatMap((volume) => volume.chapters);
	const size = chapters.reduce((sum, chapter) => sum + chapter.size, 0);
	return { ...serie, downloadedVolumes, usage: { chapters: chapters.length, size } };
}

const WRITES = 'records of downloaded series';

async function writeRecord(serie: DownloadedSerie | undefined): Promise<boolean> {
	// Without volumes, this is the fallback for a damaged record. If it were stored, the next start wouldn't
	// repair the record.
	if (!serie?.volumes) return false;
	return writeLibraryJson(`${serieFolder(serie.pathName)}/serieData.json`, serie);
}

/** Updates the record of a series in memory and on the device. Returns true on failure. */
function saveSerie(serie: DownloadedSerie): Promise<boolean> {
	const { pathName } = serie;
	series.set(pathName, serie);
	return enqueue(WRITES, () => writeRecord(series.get(pathName)));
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
	return saveSerie(keepUnlisted(withVolumes(latest, [...others, changed])));
}

/** Removes chapters from the records. Call it before deleting their files. */
export async function removeChapterRecords(
	pathName: string,
	places: ChapterPlace[]
): Promise<void> {
	const serie = series.get(pathName);
	if (!serie) return;
	const volumes = serie.downloadedVolumes.map(({ number, chapters }) => ({
		number,
		chapters: chapters.filter(
			(chapter) => !places.some(isAt({ volume: number, chapter: chapter.number }))
		)
	}));
	const changed = withVolumes(serie, volumes);
	if (changed.usage.chapters > 0) return void (await saveSerie(changed));
	series.delete(pathName);
	// If the app is closed before all files are deleted, the empty list makes the next start read them.
	await enqueue(WRITES, () => writeRecord(changed));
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

/** Deletes the pages of a failed download, unless another browser tab is downloading the chapter. */
async function removeRemains(pathName: string, place: ChapterPlace): Promise<void> {
	const folder = chapterFolder(pathName, place);
	await withFolderLock(folder, async () => {
		if (await lacks(folder, 'chapterData.json')) await removeLibraryDir(folder);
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
	if (serie) void saveSerie({ ...serie, userData: cachedSerie(serie).userData });
});

// A bought volume may contain chapters that were downloaded before it was released.
subscribe('purchase', ({ pathNames }) => {
	for (const pathName of pathNames) if (series.has(pathName)) void repair(pathName);
});
