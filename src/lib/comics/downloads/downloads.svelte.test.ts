import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { results } from '#lib/core/downloads.ts';
import {
	DOWNLOADED_SERIES_PATH,
	LAST_USER_DOWNLOAD_PATH,
	listLibraryDir,
	makeDataDir,
	makeLibraryDir,
	readLibraryJson,
	removeLibraryDir,
	USER_PATH,
	writeDataFile,
	writeLibraryBlob,
	writeLibraryJson
} from '#lib/core/files.ts';
import type { LibraryUserData, User } from '#lib/core/records.ts';
import { logged, offlineNavigation, user } from '#lib/core/stores.ts';
import { chapterFolder, readDeviceChapter, serieFolder } from '../chapters/device-chapters.ts';
import type { ReadHereAnswer } from '../chapters/read-here.ts';
import { loadUserData, showUserData } from '../serie/user-records.ts';
import {
	cancelDownloads,
	chapterDownload,
	deleteDownloads,
	downloadChapters,
	downloadedSeries,
	downloadedSerie
} from './downloads.ts';

// Shortens the pauses between retries. Without a timer, endless retries would block the test's timeout.
vi.mock(import('#lib/core/helpers.ts'), async (load) => ({
	...(await load()),
	sleep: () => new Promise((resolve) => setTimeout(resolve))
}));

const confirmReadingHere = vi.hoisted(() => vi.fn<() => Promise<ReadHereAnswer>>());
vi.mock('../chapters/read-here.ts', () => ({ confirmReadingHere }));

const files = { 'slice-00.webp': strToU8('picture'), 'geometry.json': strToU8('{"width":1}') };
const PAGE = new Blob([zipSync(files, { level: 0 }) as BlobPart]);
const PAGES = 7;
const luna = { pathName: 'luna-storta', title: { it: 'Luna storta', jp: '', en: '' } };
const at = (chapter: number, volume = 1) => ({ volume, chapter });
const state = (chapter: number) => chapterDownload('luna-storta', at(chapter)).state;
const notice = () => document.querySelector('.native-toast')?.textContent;

/** Mocked response for a page, named by chapter and page number: "3/7". */
type Answer = (page: string) => Response | Promise<Response> | undefined;
let answer: Answer;
let asked: string[];
let chapterAnswer: () => Response | undefined;
/** Mocked library record of the user. */
let record: LibraryUserData;

const { fetch } = window;
function serve(url: string | URL): Promise<Response> | Response {
	if (String(url).startsWith('data:')) return fetch(url);
	const [, chapter, page] = /pages\/(\d+)\/(\d+)/.exec(String(url)) ?? [];
	if (page) {
		asked.push(`${chapter}/${page}`);
		return answer(`${chapter}/${page}`) ?? new Response(PAGE);
	}
	const [, number] = /chapter\/(\d+)/.exec(String(url)) ?? [];
	if (number) {
		const pages = Array.from({ length: PAGES }, (_, index) => `/pages/${number}/${index + 1}`);
		return chapterAnswer() ?? Response.json({ number: Number(number), pages });
	}
	if (String(url).includes('/library/')) return Response.json(record);
	const chapters = [1, 2, 3, 4].map((number) => ({ number, pages: PAGES }));
	return Response.json({ ...luna, volumes: [{ number: 1, chapters }] });
}

async function signIn(username: string) {
	user.set({ username } as User);
	logged.set(username);
	if (username) await expect.poll(() => downloadedSeries()).toBeDefined();
}

beforeEach(async () => {
	answer = () => undefined;
	chapterAnswer = () => undefined;
	asked = [];
	record = { format: ['digital'] };
	vi.stubGlobal('fetch', vi.fn(serve));
	await makeDataDir(USER_PATH);
	await makeLibraryDir(DOWNLOADED_SERIES_PATH);
	await signIn('ada');
});

afterEach(async () => {
	await deleteDownloads('luna-storta');
	await signIn('');
	await removeLibraryDir(DOWNLOADED_SERIES_PATH);
	vi.unstubAllGlobals();
	document.querySelector('.native-toast')?.remove();
});

const refused = () => new Response('DOWN', { status: 500 });
const disguised = () => new Response('<h1>Sign in to the Wi-Fi</h1>');

test.each([
	['fails to load once', refused, 1, 'downloaded'],
	['is replaced by a Wi-Fi sign-in page once', disguised, 1, 'downloaded'],
	['always fails to load', refused, Infinity, 'failed'],
	['is always replaced by a Wi-Fi sign-in page', disguised, Infinity, 'failed']
])('stores only complete chapters if a page %s', async (_, fault, times, outcome) => {
	let left = times;
	answer = (page) => (page === '1/3' && left-- > 0 ? fault() : undefined);
	await downloadChapters(luna, [at(1), at(2)]);
	// The queue must continue with chapter 2, whatever happens to chapter 1.
	await expect.poll(() => [state(1), state(2)]).toEqual([outcome, 'downloaded']);
	const chapter = await readDeviceChapter('luna-storta', at(1));
	expect(chapter?.pages.length).toBe(outcome === 'downloaded' ? PAGES : undefined);
	if (outcome === 'downloaded') return;

	expect(notice()).toContain('Luna storta');
	left = 0;
	asked = [];
	await downloadChapters(luna, [at(1)]);
	await expect.poll(() => state(1)).toBe('downloaded');
	expect(asked).toEqual(['1/3']);
});

test('completes a chapter after a restart', async () => {
	await signIn('');
	const folder = chapterFolder('luna-storta', at(4));
	await makeLibraryDir(folder);
	await writeLibraryBlob(`${folder}/1`, PAGE);
	await writeLibraryBlob(`${folder}/2`, PAGE.slice(0, 50));
	const metadata = {
		pathName: 'luna-storta',
		volumeNumber: 1,
		chapterNumber: 4,
		totalPages: PAGES
	};
	await writeLibraryJson(`${DOWNLOADED_SERIES_PATH}/queue.json`, [
		{ status: 'running', progress: 2, metadata: { ...metadata, serieTitle: 'Luna storta' } }
	]);
	await signIn('ada');
	await expect.poll(() => state(4)).toBe('downloaded');
	expect(asked.toSorted()).toEqual(['4/2', '4/3', '4/4', '4/5', '4/6', '4/7']);
});

test('keeps chapters of an older version that lack pages, and completes them', async () => {
	await signIn('');
	offlineNavigation.set(true);
	const record = `${serieFolder('luna-storta')}/serieData.json`;
	await writeLibraryJson(record, { ...luna, volumes: [] });
	const folder = chapterFolder('luna-storta', at(1));
	const size = PAGES * PAGE.size;
	const pagesLink = Array.from({ length: PAGES }, (_, index) => `/pages/1/${index + 1}`);
	await writeLibraryJson(`${folder}/chapterData.json`, { pagesLink, totalPagesSize: size });
	for (const page of [1, 4, 5, 6, 7]) await writeLibraryBlob(`${folder}/${page}`, PAGE);
	await writeLibraryBlob(`${folder}/2`, new Blob(['{"message":"DOWN"}']));
	await signIn('ada');
	expect(state(1)).toBe('downloaded');

	answer = (page) => (page === '1/3' ? refused() : undefined);
	offlineNavigation.set(false);
	await expect.poll(() => asked).toEqual(['1/2', ...Array(5).fill('1/3')]);
	expect(state(1)).toBe('downloaded');

	// A new download doesn't wait for a page that never loads.
	const { promise: page, resolve } = Promise.withResolvers<Response>();
	answer = (place) => (place === '1/3' ? page : undefined);
	asked = [];
	await signIn('');
	await signIn('ada');
	await expect.poll(() => asked).toEqual(['1/3']);
	await downloadChapters(luna, [at(2)]);
	resolve(refused());
	await expect.poll(() => state(2)).toBe('downloaded');
	expect(asked.filter((place) => place.startsWith('1/'))).toEqual(['1/3']);

	answer = () => undefined;
	await signIn('');
	await signIn('ada');
	const chapter = { number: 1, pages: PAGES, size };
	await expect
		.poll(() => readLibraryJson(record))
		.toMatchObject({ downloadedVolumes: [{ number: 1, chapters: [chapter, { number: 2 }] }] });
});

test.each([
	['keeps the downloads of a user with a new name', { lastUserDownload: 'eva' }, 1],
	['completes the deletion of another user’s downloads', { deleting: true }, 0]
])('a restart %s', async (_, owner, left) => {
	await signIn('');
	await writeDataFile(LAST_USER_DOWNLOAD_PATH, owner);
	await writeLibraryJson(`${serieFolder('luna-storta')}/serieData.json`, luna);
	const folder = chapterFolder('luna-storta', at(1));
	await writeLibraryJson(`${folder}/chapterData.json`, { pagesLink: ['/pages/1/1'] });
	await writeLibraryBlob(`${folder}/1`, PAGE);
	await signIn('ada');
	expect(downloadedSeries()).toHaveLength(left);
	expect((await listLibraryDir(folder)).error).toBe(left === 0);
});

test('a cancelled download leaves no files', async () => {
	const open: (() => void)[] = [];
	answer = (page) =>
		page.startsWith('1/')
			? new Promise((resolve) => open.push(() => resolve(new Response(PAGE))))
			: undefined;
	await downloadChapters(luna, [at(1), at(2)]);
	await expect.poll(() => open.length).toBe(5);
	const cancelled = cancelDownloads('luna-storta', [at(1)]);
	expect(state(1)).toBe('downloadable');
	open.forEach((respond) => respond());
	await cancelled;
	await expect.poll(() => state(2)).toBe('downloaded');
	expect((await listLibraryDir(chapterFolder('luna-storta', at(1)))).error).toBe(true);
	expect(downloadedSerie('luna-storta')?.usage).toEqual({ chapters: 1, size: PAGES * PAGE.size });
});

test('asks to take over the reading session from another device', async () => {
	const message = 'READER_SESSION_ERROR.ANOTHER_SESSION_IS_ALREADY_ACTIVE';
	chapterAnswer = () => Response.json({ message }, { status: 401 });
	for (const [answer, outcome] of [
		['refused', 'failed'],
		['given-up', 'downloadable']
	] as const) {
		confirmReadingHere.mockResolvedValueOnce(answer);
		await downloadChapters(luna, [at(1), at(2)]);
		await expect.poll(() => [state(1), state(2)]).toEqual([outcome, outcome]);
	}
	confirmReadingHere.mockImplementationOnce(async () => {
		chapterAnswer = () => undefined;
		return 'here';
	});
	await downloadChapters(luna, [at(1), at(2)]);
	await expect.poll(() => [state(1), state(2)]).toEqual(['downloaded', 'downloaded']);
	expect(confirmReadingHere).toHaveBeenCalledTimes(3);
});

test('only downloads a chapter with a free preview if it is complete', async () => {
	let length = 2;
	chapterAnswer = () => {
		const pages = Array.from({ length }, (_, index) => `/pages/1/${index + 1}`);
		return Response.json({ number: 1, pages, limited: true });
	};
	await downloadChapters(luna, [at(1)]);
	await expect.poll(() => state(1)).toBe('failed');
	// Publishers receive all pages of their own chapters, although the response says `limited`.
	length = PAGES;
	await downloadChapters(luna, [at(1)]);
	await expect.poll(() => state(1)).toBe('downloaded');

	await deleteDownloads('luna-storta');
	// A bought chapter is complete, even if its record counts more pages.
	length = PAGES - 1;
	record = { format: ['digital'], purchased: [{ volume: 1 }] };
	await downloadChapters(luna, [at(1)]);
	await expect.poll(() => state(1)).toBe('downloaded');
});

test('reports full storage before downloading', async () => {
	const chapter = { number: 1, pages: ['/pages/1/1'], limited: false, totalPagesSize: 1e15 };
	chapterAnswer = () => Response.json(chapter);
	await downloadChapters(luna, [at(1), at(2)]);
	await expect.poll(() => [state(1), state(2)]).toEqual(['failed', 'failed']);
	expect(notice()).toContain('Spazio');
	expect(asked).toEqual([]);
});

test('pauses the queue while offline', async () => {
	offlineNavigation.set(true);
	await downloadChapters(luna, [at(1)]);
	expect(state(1)).toBe('queued');
	offlineNavigation.set(false);
	await expect.poll(() => state(1)).toBe('downloaded');
});

const ADD = '/users/library/add/v2';
const libraryAdditions = () =>
	vi.mocked(window.fetch).mock.calls.filter(([url]) => String(url).endsWith(ADD)).length;

test.each([
	['that is not in the library', {}],
	['that is in the library on paper only', { format: ['paper'] }]
] as const)('adds a series %s to the digital library only once', async (_, own) => {
	record = own as LibraryUserData;
	await loadUserData('luna-storta');
	await downloadChapters(luna, [at(1), at(2)]);
	await expect.poll(() => [state(1), state(2)]).toEqual(['downloaded', 'downloaded']);
	expect(libraryAdditions()).toBe(1);
});

test('a series joins the digital library although the first request is refused', async () => {
	record = {};
	await loadUserData('luna-storta');
	const answers = [refused()];
	vi.mocked(window.fetch).mockImplementation(async (url) =>
		String(url).endsWith(ADD) ? (answers.pop() ?? Response.json({})) : serve(url as string)
	);
	await downloadChapters(luna, [at(1)]);
	await expect.poll(libraryAdditions).toBe(2);
	await expect.poll(() => state(1)).toBe('downloaded');
	expect(libraryAdditions()).toBe(2);
});

test('deletes the files and empty directories', async () => {
	await downloadChapters(luna, [at(1), at(2), at(3, 2)]);
	await expect.poll(() => downloadedSerie('luna-storta')?.usage.chapters).toBe(3);
	// The chapter may have moved to another volume since the download.
	expect(chapterDownload('luna-storta', at(3, 4)).state).toBe('downloaded');
	await deleteDownloads('luna-storta', [at(1), at(2)]);
	expect(downloadedSerie('luna-storta')?.downloadedVolumes).toMatchObject([{ number: 2 }]);
	const listing = async (folder: string) => {
		const { result } = await listLibraryDir(folder);
		return 'files' in result ? result.files.map(({ name }) => name) : 'none';
	};
	expect(await listing(serieFolder('luna-storta'))).toEqual(['2', 'serieData.json']);
	await deleteDownloads('luna-storta');
	expect(downloadedSeries()).toEqual([]);
	expect(await listing(serieFolder('luna-storta'))).toBe('none');
});

test('stores library changes made during a download', async () => {
	const { promise: page, resolve } = Promise.withResolvers<Response>();
	answer = (place) => (place === '1/7' ? page : undefined);
	await downloadChapters(luna, [at(1)]);
	await expect.poll(() => asked).toContain('1/7');
	showUserData('luna-storta', (data) => ({ ...data, purchased: [{ volume: 1 }] })).confirm();
	resolve(new Response(PAGE));
	await expect.poll(() => state(1)).toBe('downloaded');
	expect(downloadedSerie('luna-storta')?.userData).toMatchObject({ purchased: [{ volume: 1 }] });
});

test('updates a single field of a stored record', async () => {
	await signIn('');
	await makeLibraryDir(chapterFolder('nido', at(1)));
	const downloadedVolumes = [{ number: 1, chapters: [{ number: 1, pages: 1, size: 1 }] }];
	await writeLibraryJson(`${serieFolder('nido')}/serieData.json`, {
		...luna,
		pathName: 'nido',
		downloadedVolumes,
		userData: { purchased: [{ volume: 1 }] }
	});
	await signIn('ada');
	record = { purchased: [{ volume: 1 }], wishlist: { digital: [2] } };
	showUserData('nido', (data) => ({ ...data, wishlist: { digital: [2] } })).confirm();
	await expect.poll(() => downloadedSerie('nido')?.userData).toEqual(record);
	await deleteDownloads('nido');
});

test.each([
	['a damaged record', '{"pathN'],
	["an earlier version's record", '{"pathName":"luna-storta","editors":null,"volumes":[null]}']
])('%s doesn’t affect chapters and other series', async (_, record) => {
	await downloadChapters(luna, [at(1)]);
	await downloadChapters({ ...luna, pathName: 'altra' }, [at(1)]);
	await expect.poll(() => results.size).toBe(0);
	await signIn('');
	await writeLibraryBlob(`${serieFolder('luna-storta')}/serieData.json`, new Blob([record]));
	offlineNavigation.set(true);
	await signIn('ada');
	offlineNavigation.set(false);
	expect(downloadedSeries()?.map(({ usage }) => usage.chapters)).toEqual([1, 1]);
	await deleteDownloads('altra');
});
