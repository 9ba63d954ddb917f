import { SvelteMap } from 'svelte/reactivity';
import { makeLibraryDir, writeLibraryBlob, writeLibraryJson } from '#lib/core/files.ts';
import { getSerie } from '#lib/core/api/series.ts';
import type { Serie } from '#lib/core/records.ts';
import { askChapter } from '../chapters/ask-chapter.ts';
import { chapterFolder, serieFolder, type ChapterPlace } from '../chapters/device-chapters.ts';
import {
	downloadedSeries,
	isDownloaded,
	isKnown,
	readDevice,
	readSerie,
	removeFromDevice
} from './device-series.svelte.ts';

export type ChapterDownloadState =
	/** The device has not been read yet. */
	| 'waiting'
	| 'downloadable'
	/** Its turn has not come yet. */
	| 'queued'
	| 'downloading'
	| 'failed'
	| 'downloaded';

export interface ChapterDownload {
	state: ChapterDownloadState;
	/** In percent. */
	progress: number;
}

interface Entry {
	pathName: string;
	place: ChapterPlace;
	state: 'queued' | 'downloading' | 'failed';
	progress: number;
}

const entries = new SvelteMap<string, Entry>();
const idOf = (pathName: string, { volume, chapter }: ChapterPlace) =>
	[pathName, volume, chapter].join('#');

export function chapterDownload(pathName: string, place: ChapterPlace): ChapterDownload {
	const entry = entries.get(idOf(pathName, place));
	if (entry) return entry;
	if (isDownloaded(pathName, place)) return { state: 'downloaded', progress: 100 };
	return { state: isKnown() ? 'downloadable' : 'waiting', progress: 0 };
}

/** Of this series, or of any. */
export const isDownloading = (pathName?: string) =>
	[...entries.values()].some(
		(entry) => entry.state !== 'failed' && (!pathName || entry.pathName === pathName)
	);

/** Chapters that are on the device, or on their way, stay as they are. */
export async function downloadChapters(
	{ pathName }: Pick<Serie, 'pathName' | 'title' | 'coverImage' | 'volumes'>,
	places: ChapterPlace[]
): Promise<void> {
	for (const place of places) {
		if (!['downloadable', 'failed'].includes(chapterDownload(pathName, place).state)) continue;
		entries.set(idOf(pathName, place), { pathName, place, state: 'queued', progress: 0 });
	}
	await work();
}

/** All of the series without `places`. */
export async function cancelDownloads(pathName: string, places?: ChapterPlace[]): Promise<void> {
	const ids = places?.map((place) => idOf(pathName, place));
	for (const [id, entry] of entries) {
		if (ids ? ids.includes(id) : entry.pathName === pathName) entries.delete(id);
	}
}

/** Ends once they are gone, also those on their way. All of the series without `places`. */
export async function deleteDownloads(pathName: string, places?: ChapterPlace[]): Promise<void> {
	await cancelDownloads(pathName, places);
	await removeFromDevice(pathName, places);
}

export async function deleteAllDownloads(): Promise<void> {
	await Promise.all((downloadedSeries() ?? []).map(({ pathName }) => deleteDownloads(pathName)));
}

let busy = false;
async function work(): Promise<void> {
	if (busy) return;
	busy = true;
	for (;;) {
		const next = [...entries].find(([, { state }]) => state === 'queued');
		if (!next) break;
		const [id, entry] = next;
		const stored = await store(id, entry).catch(() => false);
		if (stored) {
			await readSerie(entry.pathName);
			entries.delete(id);
		} else if (entries.has(id)) entries.set(id, { ...entry, state: 'failed' });
	}
	busy = false;
}

async function store(id: string, entry: Entry): Promise<boolean> {
	const { pathName, place } = entry;
	const [serie, chapter] = await Promise.all([
		getSerie(pathName),
		askChapter(pathName, place, { download: true })
	]);
	if (serie.error || chapter.error) return false;
	const { pages, readerToken: _, ...record } = chapter.data;
	const folder = chapterFolder(pathName, place);
	await makeLibraryDir(folder);
	await writeLibraryJson(`${serieFolder(pathName)}/serieData.json`, serie.data);
	for (const [index, address] of pages.entries()) {
		if (!entries.has(id)) return false;
		const answer = await fetch(new URL(address, location.href));
		if (!answer.ok) return false;
		if (await writeLibraryBlob(`${folder}/${index + 1}`, await answer.blob())) return false;
		entries.set(id, {
			...entry,
			state: 'downloading',
			progress: Math.floor(((index + 1) * 100) / pages.length)
		});
	}
	const file = { ...record, pagesLink: pages, downloaded: true };
	return !(await writeLibraryJson(`${folder}/chapterData.json`, file));
}

void readDevice();
