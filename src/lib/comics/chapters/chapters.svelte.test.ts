import { get } from 'svelte/store';
import { afterEach, expect, test, vi } from 'vitest';
import {
	DOWNLOADED_SERIES_PATH,
	makeLibraryDir,
	READER_SESSION_TOKEN_PATH,
	readDataJson,
	writeDataFile,
	writeLibraryBlob,
	writeLibraryJson
} from '#lib/core/files.ts';
import { UserFile } from '#lib/core/saving/user-files.ts';
import { appRootElement, forceLogout, logged } from '#lib/core/stores.ts';
import { fetchChapter } from './fetch-chapter.ts';
import { chapterFolder, readDeviceChapter, readDevicePage } from './device-chapters.ts';

afterEach(() => vi.unstubAllGlobals());

test('requests chapters sequentially with one session, the reader’s first', async () => {
	logged.set('ada');
	// Older versions of the app stored one token for all users.
	await writeDataFile(READER_SESSION_TOKEN_PATH, 'token 0', false);
	const asked: string[] = [];
	const answers: (() => void)[] = [];
	vi.stubGlobal('fetch', (url: string, { headers }: { headers: Record<string, string> }) => {
		const chapter = url.split('/').at(-1)!;
		asked.push(`${chapter} by ${headers['x-reader-token']}`);
		// The request for chapter 2 is rejected, but its response contains a new session token.
		const status = chapter.startsWith('2') ? 403 : 200;
		const body = JSON.stringify({ pages: [], readerToken: `token ${asked.length}` });
		return new Promise((resolve) => answers.push(() => resolve(new Response(body, { status }))));
	});
	const ask = (chapter: number, download = false) =>
		fetchChapter('a', { volume: 1, chapter }, { download });
	const all = [ask(1, true), ask(3, true), ask(2)];
	for (const count of [1, 2, 3]) {
		await expect.poll(() => answers.length).toBe(count);
		answers.at(-1)!();
	}
	await Promise.all(all);
	expect(asked).toEqual([
		'1?download=true by token 0',
		'2 by token 1',
		'3?download=true by token 2'
	]);
	expect(await readDataJson(READER_SESSION_TOKEN_PATH, false)).toBeUndefined();
});

test('uses a session renewed by another browser tab', async () => {
	let current = 'first';
	const inOtherWindow = new UserFile<string>('reader', READER_SESSION_TOKEN_PATH);
	vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Record<string, string> }) => {
		const message = 'READER_SESSION_ERROR.ANOTHER_SESSION_IS_ALREADY_ACTIVE';
		if (headers['x-reader-token'] !== current) return Response.json({ message }, { status: 401 });
		return Response.json({ pages: [], readerToken: current });
	});
	const ask = async () => (await fetchChapter('a', { volume: 1, chapter: 1 })).error;
	await inOtherWindow.write(current);
	logged.set('ada');
	expect(await ask()).toBe(false);
	current = 'second';
	expect(await ask()).toBe(true);
	await inOtherWindow.write(current);
	expect(await ask()).toBe(false);
});

const ELSEWHERE = { message: 'READER_SESSION_ERROR.ANOTHER_SESSION_IS_ALREADY_ACTIVE' };
test.each([
	['another device is reading', ELSEWHERE, 'valid', 401],
	['another device is reading, without a code', { readerToken: 'next' }, 'valid', 401],
	['the session has expired', { message: 'AUTH_ERROR.UNAUTHORIZED' }, 'renewed', 200],
	['the session has expired, without a code', {}, 'renewed', 200],
	['the session has expired before the app can ask for a sign-in', {}, 'expired', 0]
])('explains status 401 if %s', async (_, refusal, session, outcome) => {
	logged.set('old');
	forceLogout.set(false);
	appRootElement.set(session === 'renewed' ? document.body : undefined);
	vi.stubGlobal('fetch', async (url: string, { headers }: { headers: Record<string, string> }) => {
		const isOpen = headers.Authorization === 'Bearer new';
		const isUser = url.endsWith('/users');
		if (isOpen || (isUser && session === 'valid')) return Response.json({ pages: [] });
		return Response.json(refusal, { status: 401 });
	});
	const answer = fetchChapter('a', { volume: 1, chapter: 1 });
	if (session === 'renewed') {
		await expect.poll(() => get(forceLogout)).toBe(true);
		logged.set('new');
		forceLogout.set(false);
	}
	expect((await answer).statusCode).toBe(outcome);
	expect(get(forceLogout)).toBe(session === 'expired');
});

test('reads a chapter of an older version of the app as soon as it has a page', async () => {
	const place = { volume: 2, chapter: 7 };
	const folder = chapterFolder('luna-storta', place);
	const pagesLink = Array.from({ length: 10 }, (_, index) => `/pages/${index + 1}`);
	await makeLibraryDir(folder);
	await writeLibraryJson(`${folder}/chapterData.json`, { number: 7, free: true, pagesLink });
	expect(await readDeviceChapter('luna-storta', place)).toBeUndefined();
	await writeLibraryBlob(`${folder}/10`, new Blob(['page 10']));

	const chapter = await readDeviceChapter('luna-storta', place);
	expect(chapter).toMatchObject({ number: 7, free: true, downloaded: true });
	expect(chapter!.pages.map(({ path }) => Number(path.split('/').at(-1)))).toEqual([
		1, 2, 3, 4, 5, 6, 7, 8, 9, 10
	]);
	const page = await readDevicePage(chapter!.pages[9]!.path);
	expect(await page!.text()).toBe('page 10');
});

test('path names can’t leave the downloads directory', () => {
	expect(chapterFolder('../user', { volume: 1, chapter: 1 })).toBe(
		`${DOWNLOADED_SERIES_PATH}/..%2Fuser/1/1`
	);
});
