import { derived, fromStore, get } from 'svelte/store';
import { afterStart } from '#lib/core/after-start.ts';
import { completed, progressOf, results, type DownloadResult } from '#lib/core/downloads.ts';
import {
	checkStoragePermission,
	DOWNLOADED_SERIES_PATH,
	makeLibraryDir,
	readLibraryJson,
	writeLibraryJson
} from '#lib/core/files.ts';
import { downloadNotificationId } from '#lib/core/helpers.ts';
import { openPopup } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { untilOnline } from '#lib/core/network-return.ts';
import { showNotice } from '#lib/core/notice.ts';
import type { Serie } from '#lib/core/records.ts';
import { shortVolumeName } from '#lib/core/names.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { titleOf } from '#lib/core/series.ts';
import { logged, offlineNavigation, user } from '#lib/core/stores.ts';
import { showLocalNotice } from '#lib/platform/local-notices.ts';
import { usesMobileData } from '#lib/platform/network.ts';
import {
	chapterFolder,
	readDeviceSerie,
	serieFolder,
	type ChapterPlace
} from '../chapters/device-chapters.ts';
import { prepareReader } from '../chapters/prepare-reader.ts';
import { confirmReadingHere } from '../chapters/read-here.ts';
import { resumeReadings } from '../serie/reading-saving.ts';
import { loadSerieForDownload, ensureInLibrary } from './load-serie.ts';
import {
	addChapter,
	downloadedSerie,
	downloadedSeries,
	removeChapterRecords,
	expectDownloads,
	isDeviceKnown,
	isDownloaded,
	listChapters,
	listIncompleteChapters,
	listSeries,
	readDevice,
	readRecords,
	reloadDownloads,
	removeChapterFiles,
	removeEmptyFolders,
	verifyDownloads,
	type IncompleteChapter
} from './device-series.svelte.ts';
import { resumeDeletion, saveOwner } from './owner.ts';
import { completeChapter, DeviceFull, ReadElsewhere, storeChapter } from './store-chapter.ts';
import { unlessAborted } from './try-again.ts';
import { storeCovers } from './device-covers.ts';
import { withFolderLock } from './folder-lock.ts';

/** File with the queued downloads, which are resumed after a restart. */
const QUEUE_PATH = `${DOWNLOADED_SERIES_PATH}/queue.json`;

export type ChapterDownloadState =
	/** The list of downloaded chapters isn't loaded yet. */
	| 'waiting'
	| 'downloadable'
	/** Waiting for other downloads or for the network. */
	| 'queued'
	| 'downloading'
	| 'failed'
	| 'downloaded';

export interface ChapterDownload {
	state: ChapterDownloadState;
	/** Progress in percent. */
	progress: number;
}

const offline = fromStore(offlineNavigation);

const idOf = (pathName: string, { volume, chapter }: ChapterPlace) =>
	[pathName, volume, chapter].join('#');
const placeOf = ({ metadata }: DownloadResult): ChapterPlace => ({
	volume: metadata.volumeNumber,
	chapter: metadata.chapterNumber
});

export function chapterDownload(pathName: string, place: ChapterPlace): ChapterDownload {
	const entry = results.get(idOf(pathName, place));
	if (entry) {
		const isWaiting = entry.status === 'pending' || offline.current;
		const state = entry.status === 'failed' ? 'failed' : isWaiting ? 'queued' : 'downloading';
		return { state, progress: progressOf(entry) };
	}
	if (isDownloaded(pathName, place)) return { state: 'downloaded', progress: 100 };
	return { state: isDeviceKnown() ? 'downloadable' : 'waiting', progress: 0 };
}

/** Whether there are pending downloads of a series, or of any series. */
export const isDownloading = (pathName?: string) =>
	[...results.values()].some(
		({ status, metadata }) => status !== 'failed' && (!pathName || metadata.pathName === pathName)
	);

const isQueued = (pathName: string, place?: ChapterPlace) =>
	place
		? results.has(idOf(pathName, place))
		: [...results.values()].some(({ metadata }) => metadata.pathName === pathName);

/** Failed downloads aren't saved, so they appear as not downloaded after a restart. */
function save(): void {
	const entries = [...results.values()].filter(({ status }) => status !== 'failed');
	void enqueue(QUEUE_PATH, () => writeLibraryJson(QUEUE_PATH, entries));
}

/** Adds chapters to the queue. Chapters that are downloaded or queued are skipped. */
export async function downloadChapters(
	{ pathName, title }: Pick<Serie, 'pathName' | 'title'>,
	places: ChapterPlace[]
): Promise<void> {
	if (!get(logged)) return void openPopup('showPopupLogin');
	if (await checkStoragePermission()) return;
	for (const place of places) {
		if (!['downloadable', 'failed'].includes(chapterDownload(pathName, place).state)) continue;
		const id = idOf(pathName, place);
		// Moves a failed download to the end of the queue.
		results.delete(id);
		results.set(id, {
			status: 'pending',
			progress: 0,
			timestamp: Date.now(),
			metadata: {
				pathName,
				serieTitle: titleOf(title),
				volumeNumber: place.volume,
				chapterNumber: place.chapter,
				totalPages: 0
			}
		});
	}
	save();
	// Adds the series to the library once, not with each chapter, because the user may remove it during the
	// downloads.
	void untilOnline().then(() => {
		if (isQueued(pathName)) void ensureInLibrary(pathName);
	});
	await saveOwner(get(user).username ?? '');
	// Interrupts the completion of another chapter, which may take long.
	if (running && !results.has(running.id)) running.stopping.abort();
	void work();
}

const queuedPlaces = (pathName: string) =>
	[...results.values()].filter(({ metadata }) => metadata.pathName === pathName).map(placeOf);

/** Cancels queued and failed downloads: the given chapters, or all chapters of the series. */
export function cancelDownloads(pathName: string, places?: ChapterPlace[]): Promise<void> {
	const queued = places?.filter((place) => isQueued(pathName, place)) ?? queuedPlaces(pathName);
	return remove(pathName, queued);
}

/**
 * Deletes the given chapters, or all chapters of the series, and cancels their downloads. Resolves when
 * the files are deleted.
 */
export async function deleteDownloads(pathName: string, places?: ChapterPlace[]): Promise<void> {
	if (places) return remove(pathName, places);
	const stored = (await listChapters(pathName)).filter((place) => !isQueued(pathName, place));
	await remove(pathName, [...stored, ...queuedPlaces(pathName)]);
}

export async function deleteAllDownloads(): Promise<void> {
	const queued = [...results.values()].map(({ metadata }) => metadata.pathName);
	const all = new Set([...queued, ...(await listSeries())]);
	await Promise.all([...all].map((pathName) => deleteDownloads(pathName)));
}

async function remove(pathName: string, places: ChapterPlace[]): Promise<void> {
	const ids = places.map((place) => idOf(pathName, place));
	abortDownloads(ids);
	notifyOtherTabs(pathName, ids);
	completed.update((list) => list.filter(({ downloadId }) => !ids.includes(downloadId)));
	save();
	await removeChapterRecords(pathName, places);
	await Promise.all(places.map((place) => removeChapterFiles(pathName, place)));
	await removeEmptyFolders(pathName);
	notifyOtherTabs(pathName);
}

function abortDownloads(ids: string[]): void {
	if (running && ids.includes(running.id)) running.stopping.abort();
	ids.forEach((id) => results.delete(id));
}

interface TabMessage {
	pathName: string;
	/** IDs of downloads that were completed or have failed. */
	ended: string[];
}

/** Synchronises browser tabs, which share the same files. Undefined if the browser blocks site data. */
const otherWindows = openChannel();
const notifyOtherTabs = (pathName: string, ended: string[] = []) =>
	otherWindows?.postMessage({ pathName, ended } satisfies TabMessage);

function openChannel(): BroadcastChannel | undefined {
	try {
		const channel = new BroadcastChannel('downloads');
		channel.onmessage = ({ data: { pathName, ended } }: MessageEvent<TabMessage>) => {
			abortDownloads(ended);
			void reloadDownloads(pathName, isQueued);
		};
		return channel;
	} catch {
		return undefined;
	}
}

let running: { id: string; stopping: AbortController } | undefined;

/** Chapters whose missing pages are downloaded when the queue is empty. */
let incompleteChapters: IncompleteChapter[] = [];

interface Task extends IncompleteChapter {
	start: (signal: AbortSignal) => Promise<void>;
}

function nextTask(): Task | undefined {
	const next = [...results].find(([, { status }]) => status === 'pending');
	if (next) {
		const [id, entry] = next;
		const { pathName } = entry.metadata;
		return { pathName, place: placeOf(entry), start: (signal) => download(id, entry, signal) };
	}
	const incomplete = incompleteChapters.shift();
	return incomplete && { ...incomplete, start: (signal) => complete(incomplete, signal) };
}

/** Processes the queue, one chapter at a time. */
async function work(): Promise<void> {
	if (running) return;
	const task = nextTask();
	if (!task) return;
	const { pathName, place, start } = task;
	const stopping = new AbortController();
	running = { id: idOf(pathName, place), stopping };
	await withFolderLock(chapterFolder(pathName, place), () => start(stopping.signal));
	running = undefined;
	void work();
}

/**
 * Downloads missing pages without displaying progress, because the chapter can already be read. Not with
 * mobile data, which may cost the user money. After an error, the next start tries again.
 */
async function complete({ pathName, place }: IncompleteChapter, signal: AbortSignal) {
	try {
		if (await usesMobileData()) return;
		const chapter = await completeChapter(pathName, place, signal);
		const serie = downloadedSerie(pathName) ?? (await readDeviceSerie(pathName));
		signal.throwIfAborted();
		if (serie) await addChapter(serie, place.volume, chapter);
	} catch {
		// The next start tries again.
	}
}

async function download(id: string, entry: DownloadResult, signal: AbortSignal): Promise<void> {
	const { pathName } = entry.metadata;
	const place = placeOf(entry);
	const show = (progress: number, totalPages: number) => {
		if (signal.aborted) return;
		const metadata = { ...entry.metadata, totalPages };
		results.set(id, { ...entry, status: 'running', progress, metadata });
	};
	try {
		signal.throwIfAborted();
		show(0, 0);
		announce('ctx.download.started', pathName, entry.metadata.serieTitle, place);
		// The lock keeps the series' directory from being deleted as empty before the chapter's directory
		// exists.
		const folder = chapterFolder(pathName, place);
		await withFolderLock(serieFolder(pathName), () => makeLibraryDir(folder));
		const bringing = loadSerieForDownload(pathName, signal);
		// Avoids an unhandled rejection if `storeChapter` fails first.
		bringing.catch(() => {});
		const options = { serie: bringing, signal, onProgress: show };
		const chapter = await storeChapter(pathName, place, options);
		const serie = await bringing;
		await storeCovers(serie, place.volume);
		signal.throwIfAborted();
		if (await addChapter(serie, place.volume, chapter)) throw new DeviceFull();
		signal.throwIfAborted();
		finish(id, serie, place);
	} catch (error) {
		if (!signal.aborted) await fail(id, entry, error, signal);
	}
}

function finish(id: string, serie: Serie, { volume, chapter }: ChapterPlace): void {
	const { pathName, title, volumes } = serie;
	const cover = volumes?.find(({ number }) => number === volume)?.coverImage;
	results.delete(id);
	save();
	notifyOtherTabs(pathName, [id]);
	const metadata = {
		pathName,
		serieTitle: title,
		volumeNumber: volume,
		coverImage: cover ?? serie.coverImage,
		chapterNumber: chapter,
		read: false,
		timestamp: Date.now()
	};
	completed.update((list) => [...list, { downloadId: id, metadata }]);
	announce('ctx.download.completed', pathName, titleOf(title), { volume, chapter });
	// Preloads the reader's code while there is a connection, for reading offline.
	prepareReader();
}

/** Shows a system notification. The one for completion replaces the one for the start. */
function announce(
	title: 'ctx.download.started' | 'ctx.download.completed',
	pathName: string,
	serieTitle: string,
	{ volume, chapter }: ChapterPlace
): void {
	const id = downloadNotificationId(pathName, volume, chapter);
	const body = `${serieTitle} ${shortVolumeName(volume)} Ch.${chapter}`;
	showLocalNotice({ id, title: get(t)(title), body }).catch(() => {});
}

async function fail(
	id: string,
	entry: DownloadResult,
	error: unknown,
	signal: AbortSignal
): Promise<void> {
	const { pathName, serieTitle, chapterNumber } = entry.metadata;
	const isElsewhere = error instanceof ReadElsewhere;
	if (isElsewhere) {
		results.set(id, { ...entry, status: 'pending' });
		const answer = await unlessAborted(confirmReadingHere(), signal).catch(() => 'here');
		if (answer === 'here') return;
		if (answer === 'given-up') return cancelWaiting();
	}
	const isFull = error instanceof DeviceFull;
	const waiting = [...results].filter(([, { status }]) => status !== 'failed');
	// When the storage is full or another device is reading, all other queued downloads would fail as well.
	const failed = isFull || isElsewhere ? waiting : [[id, entry] as const];
	failed.forEach(([id, one]) => results.set(id, { ...one, status: 'failed' }));
	save();
	if (isElsewhere) return;
	if (isFull) {
		showNotice(get(t)('ctx.download.device_full'));
		await removeChapterRecords(pathName, [placeOf(entry)]);
		// Doesn't await the deletion, because the download still holds the directory's lock.
		void removeChapterFiles(pathName, placeOf(entry));
	} else {
		const parameters = { serie: serieTitle, chapter: chapterNumber };
		showNotice(get(t)('ctx.download.chapter_failed', parameters));
	}
}

/** Cancels all downloads except failed ones. */
function cancelWaiting(): void {
	const waiting = [...results.values()].filter(({ status }) => status !== 'failed');
	for (const pathName of new Set(waiting.map(({ metadata }) => metadata.pathName))) {
		const places = waiting.filter(({ metadata }) => metadata.pathName === pathName).map(placeOf);
		void cancelDownloads(pathName, places);
	}
}

const owner = derived([logged, user], ([$logged, $user]) => ($logged && $user.username) || '');

/** Resumes downloads after a restart or when their owner signs in again. */
async function resumeQueue(): Promise<void> {
	await resumeDeletion();
	// In parallel, because each file access is slow during startup.
	const [saved, records] = await Promise.all([
		readLibraryJson<DownloadResult[]>(QUEUE_PATH),
		readRecords()
	]);
	const entries = Array.isArray(saved) ? saved.filter((entry) => entry?.metadata?.pathName) : [];
	for (const entry of entries) {
		results.set(idOf(entry.metadata.pathName, placeOf(entry)), { ...entry, status: 'pending' });
	}
	const unverified = await readDevice(records, isQueued);
	// Restores unsent reading positions from the device, which are needed for reading offline.
	void resumeReadings();
	void work();
	void followUp(unverified);
}

/** Low-priority work after startup, which would otherwise delay the first taps. */
async function followUp(unverified: string[]): Promise<void> {
	await afterStart;
	if (downloadedSeries()?.length) prepareReader();
	await verifyDownloads(unverified, isQueued);
	incompleteChapters = listIncompleteChapters();
	void work();
}

owner.subscribe((username) => {
	expectDownloads(username !== '');
	if (username) void withFolderLock(DOWNLOADED_SERIES_PATH, resumeQueue);
});
