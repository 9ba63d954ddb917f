import type { ApiResult } from '#lib/core/api/request.ts';
import { writeLibraryBlob, writeLibraryJson } from '#lib/core/files.ts';
import type { ReadableChapter } from '#lib/core/records.ts';
import { isPermanentFailure } from '#lib/core/saving/user-files.ts';
import { readStorage } from '#lib/platform/device.ts';
import { fetchChapter } from '../chapters/fetch-chapter.ts';
import {
	chapterFolder,
	devicePage,
	listNumbered,
	readDevicePage,
	type ChapterFile,
	type ChapterPlace
} from '../chapters/device-chapters.ts';
import { fetchFile } from '../chapters/fetch-file.ts';
import { isPageFile } from '../chapters/page-file.ts';
import type { DownloadedChapter } from './device-series.svelte.ts';
import { FinalError, tryAgain } from './try-again.ts';

const PAGES_AT_ONCE = 5;
/** A page that stands still for so long has lost its connection. */
const STALL_MS = 20_000;
/** Without it neither the phone nor the app's own records work. */
const RESERVE = 50 * 2 ** 20;

export class DeviceFull extends FinalError {}
/** Another device of the account is reading. */
export class ReadElsewhere extends FinalError {}

interface Options {
	signal: AbortSignal;
	onProgress: (pages: number, total: number) => void;
}

/**
 * Brings a chapter to the device. Its record is written last: without it, there is no chapter. Pages
 * that an earlier try has stored are kept. Once this has ended, also by `signal`, it writes no more.
 */
export async function storeChapter(
	pathName: string,
	place: ChapterPlace,
	{ signal, onProgress }: Options
): Promise<DownloadedChapter> {
	const { pages, readerToken: _, ...record } = await tryAgain(() => ask(pathName, place), signal);
	if (record.totalPagesSize) await requireSpace(record.totalPagesSize);
	const folder = chapterFolder(pathName, place);
	const sizes = await sizesOfPages(pathName, place);
	const tell = () => onProgress(sizes.size, pages.length);
	tell();

	const missing = new Set(pages.keys());
	for (const number of sizes.keys()) missing.delete(number - 1);
	let reload = false;
	const bringMissing = async () => {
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
		// On a bad road every page counts.
		if (final || missing.size === before) throw final ?? failures[0];
	};
	while (missing.size > 0) await tryAgain(bringMissing, signal);
	signal.throwIfAborted();

	const file: ChapterFile = { ...record, pagesLink: pages, downloaded: true, whole: true };
	if (await writeLibraryJson(`${folder}/chapterData.json`, file)) throw new DeviceFull();
	const size = [...sizes.values()].reduce((sum, size) => sum + size, 0);
	return { number: place.chapter, pages: pages.length, size };
}

async function ask(pathName: string, place: ChapterPlace): Promise<ReadableChapter> {
	const answer: ApiResult<ReadableChapter> = await fetchChapter(pathName, place, {
		download: true
	});
	// A preview would stand in the way of the chapter, once that is bought. Subscribers get it whole.
	const isWhole =
		!answer.error &&
		answer.data.pages.length > 0 &&
		(!answer.data.limited || answer.data.subscription);
	if (isWhole) return answer.data;
	if (answer.data === 'READER_SESSION_ERROR.ANOTHER_SESSION_IS_ALREADY_ACTIVE') {
		throw new ReadElsewhere();
	}
	if (!answer.error || isPermanentFailure(answer))
		throw new FinalError('There is no such chapter.');
	throw new Error(`The chapter answered ${answer.statusCode}.`);
}

async function requireSpace(size: number): Promise<void> {
	const storage = await readStorage();
	if (storage && storage.free < size + RESERVE) throw new DeviceFull();
}

/** By their numbers. The app may have been closed in the middle of one. */
async function sizesOfPages(pathName: string, place: ChapterPlace): Promise<Map<number, number>> {
	const sizes = new Map<number, number>();
	for (const { number } of await listNumbered(chapterFolder(pathName, place))) {
		const page = await readDevicePage(devicePage(pathName, place, number));
		if (page && (await isPageFile(page))) sizes.set(number, page.size);
	}
	return sizes;
}

/** What comes may still be an error, told as if all were well. */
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
 * Brings several things at once, each while the one before it is still stored. Ends when all that was
 * begun has ended, with what has failed; a few failures are enough.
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
