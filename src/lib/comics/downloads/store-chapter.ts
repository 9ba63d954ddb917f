import type { ApiResult } from '#lib/core/api/request.ts';
import { writeLibraryBlob, writeLibraryJson } from '#lib/core/files.ts';
import type { ReadableChapter, Serie } from '#lib/core/records.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import { flattenChapters, isPreview } from '#lib/core/series.ts';
import { readStorage } from '#lib/platform/device.ts';
import { fetchChapter } from '../chapters/fetch-chapter.ts';
import {
	chapterFolder,
	listNumbered,
	readChapterFile,
	readDevicePage,
	type ChapterFile,
	type ChapterPlace
} from '../chapters/device-chapters.ts';
import { fetchFile } from '../chapters/fetch-file.ts';
import { isPageFile } from '../chapters/page-file.ts';
import { cachedSerie } from '../serie/user-records.ts';
import type { DownloadedChapter } from './device-series.svelte.ts';
import { FinalError, tryAgain, unlessAborted } from './try-again.ts';

const PAGES_AT_ONCE = 5;
/** Time in ms without progress after which a page's download is aborted. */
const STALL_MS = 20_000;
/** Free space in bytes that must remain on the device. */
const RESERVE = 50 * 2 ** 20;

export class DeviceFull extends FinalError {}
/** Thrown if another device of the account has the reading session. */
export class ReadElsewhere extends FinalError {}

interface Options {
	signal: AbortSignal;
	onProgress: (pages: number, total: number) => void;
}

/**
 * Downloads a chapter. "chapterData.json" is written last and marks the chapter as complete. Pages of an
 * earlier attempt are reused. After the promise has settled, no more files are written.
 */
export async function storeChapter(
	pathName: string,
	place: ChapterPlace,
	{ serie, signal, onProgress }: Options & { serie: Promise<Serie> }
): Promise<DownloadedChapter> {
	const answer = await tryAgain(() => ask(pathName, place), signal);
	const { volumes = [] } = await unlessAborted(serie, signal);
	const entry = flattenChapters(volumes, cachedSerie({ pathName }).userData).find(
		({ volume, number }) => volume === place.volume && number === place.chapter
	);
	// A preview isn't stored: after a purchase, it would be taken for the complete chapter.
	if (isPreview(answer, entry)) throw new FinalError('Only the first pages are available.');
	const { pages, readerToken: _, ...record } = answer;
	await requireSpace(record.totalPagesSize);
	const chapter = await storePages(pathName, place, pages, { signal, onProgress });
	const file: ChapterFile = { ...record, pagesLink: pages, downloaded: true, whole: true };
	const path = `${chapterFolder(pathName, place)}/chapterData.json`;
	if (await writeLibraryJson(path, file)) throw new DeviceFull();
	return chapter;
}

/** Downloads the missing pages of a chapter that an older version of the app has stored. */
export async function completeChapter(
	pathName: string,
	place: ChapterPlace,
	signal: AbortSignal
): Promise<DownloadedChapter> {
	const file = await readChapterFile(pathName, place);
	if (!file) throw new FinalError('The chapter was deleted.');
	await requireSpace(file.totalPagesSize);
	return storePages(pathName, place, file.pagesLink, { signal, onProgress: () => {} });
}

/** Downloads the pages that the device lacks. `pages` contains their URLs. */
async function storePages(
	pathName: string,
	place: ChapterPlace,
	pages: string[],
	{ signal, onProgress }: Options
): Promise<DownloadedChapter> {
	const folder = chapterFolder(pathName, place);
	const sizes = await sizesOfPages(pathName, place);
	const tell = () => onProgress(sizes.size, pages.length);
	tell();

	const missing = new Set(pages.keys());
	for (const number of sizes.keys()) missing.delete(number - 1);
	let reload = false;
	const fetchMissing = async () => {
		const before = missing.size;
		const bring = (index: number) => fetchPage(pages[index]!, signal, reload);
		const failures = await passOn(missing, bring, async (index, page) => {
			if (await writeLibraryBlob(`${folder}/${index + 1}`, page)) throw new DeviceFull();
			missing.delete(index);
			sizes.set(index + 1, page.size);
			tell();
		});
		reload = true;
		const final = failures.find((error) => error instanceof FinalError);
		// Retries continue as long as at least one more page was downloaded, which helps on unstable
		// connections.
		if (final || missing.size === before) throw final ?? failures[0];
	};
	while (missing.size > 0) await tryAgain(fetchMissing, signal);
	signal.throwIfAborted();
	const size = [...sizes.values()].reduce((sum, size) => sum + size, 0);
	return { number: place.chapter, pages: pages.length, size };
}

async function ask(pathName: string, place: ChapterPlace): Promise<ReadableChapter> {
	const answer: ApiResult<ReadableChapter> = await fetchChapter(pathName, place, {
		download: true
	});
	if (!answer.error && answer.data.pages.length > 0) return answer.data;
	if (answer.statusCode === 401) throw new ReadElsewhere();
	if (!answer.error || isPermanentFailure(answer))
		throw new FinalError('There is no such chapter.');
	throw new Error(`The chapter answered ${answer.statusCode}.`);
}

async function requireSpace(size = 0): Promise<void> {
	const storage = await readStorage();
	if (storage && storage.free < size + RESERVE) throw new DeviceFull();
}

/** Sizes of valid pages by number. A page can be truncated if the app was closed while writing it. */
async function sizesOfPages(pathName: string, place: ChapterPlace): Promise<Map<number, number>> {
	const sizes = new Map<number, number>();
	const folder = chapterFolder(pathName, place);
	for (const { number } of await listNumbered(folder)) {
		const page = await readDevicePage(`${folder}/${number}`);
		if (page && (await isPageFile(page))) sizes.set(number, page.size);
	}
	return sizes;
}

/** Responses with status 200 can still contain an error message, so the file format is checked. */
async function fetchPage(address: string, signal: AbortSignal, reload: boolean): Promise<Blob> {
	signal.throwIfAborted();
	const fetching = new AbortController();
	const stop = () => fetching.abort();
	let timer = setTimeout(stop, STALL_MS);
	signal.addEventListener('abort', stop);
	const onProgress = () => {
		clearTimeout(timer);
		timer = setTimeout(stop, STALL_MS);
	};
	try {
		const page = await fetchFile(address, { signal: fetching.signal, onProgress, reload });
		if (!(await isPageFile(page))) throw new Error('This is no page.');
		return page;
	} finally {
		clearTimeout(timer);
		signal.removeEventListener('abort', stop);
	}
}

/**
 * Loads items in parallel with storing the previous ones. Resolves with all errors when everything has
 * settled, and stops early after a few errors.
 */
async function passOn<Item, Thing>(
	items: Iterable<Item>,
	bring: (item: Item) => Promise<Thing>,
	store: (item: Item, thing: Thing) => Promise<void>
): Promise<unknown[]> {
	const queue = [...items];
	const failures: unknown[] = [];
	const worker = async () => {
		let storing = Promise.resolve();
		while (queue.length > 0 && failures.length < PAGES_AT_ONCE) {
			const item = queue.shift()!;
			try {
				const thing = await bring(item);
				await storing;
				storing = store(item, thing).catch((error) => void failures.push(error));
			} catch (error) {
				failures.push(error);
			}
		}
		await storing;
	};
	await Promise.all(Array.from({ length: PAGES_AT_ONCE }, worker));
	return failures;
}
