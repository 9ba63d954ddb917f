import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeDataDir, removeDataDir, WAITING_PATH, writeDataFile } from '#lib/core/files.ts';
import type { User } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';
import { learnOwn, ownSerie } from './own-records.ts';

let readings: typeof import('./reading-saving.ts');
let starts = 0;

/** Each user finds the app begun anew. */
async function signIn(username: string) {
	readings = await import(/* @vite-ignore */ `./reading-saving.ts?start=${++starts}`);
	user.set({ username } as User);
	logged.set(username);
}
const at = (chapter: number, page = 3) => ({ volume: 1, chapter, page });
const read = (pathName: string, chapter: number, more = {}) =>
	readings.readingSavingOf(pathName).save({ lastRead: at(chapter), progress: at(chapter) }, more);

/** What the service has taken. */
let saved: string[];
/** How it answers while it doesn't take anything. */
let trouble: [body: string, status: number] | undefined;
/** Whoever has read there on another device. */
let further: string;

beforeEach(async () => {
	await removeDataDir(WAITING_PATH);
	await makeDataDir(WAITING_PATH);
	[saved, trouble, further] = [[], undefined, ''];
	vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
		if (trouble) return new Response(trouble[0], { status: trouble[1] });
		if (method === 'GET') {
			const progress = url.endsWith(`/${further}`) ? at(7) : at(1, 1);
			return new Response(JSON.stringify({ status: 'reading', progress }));
		}
		const { lastRead, progress } = JSON.parse(body as string);
		if (progress) saved.push(`${url.split('/').at(-2)} ${lastRead.chapter} of ${progress.chapter}`);
		return new Response(null, { status: 204 });
	});
	await signIn('ada');
});
afterEach(() => vi.unstubAllGlobals());

test.each([
	['', 500],
	['', 503],
	['', 429],
	['', 401],
	['<h1>Not found</h1>', 404],
	['<h1>Sign in to the Wi-Fi</h1>', 200]
])(
	'what was read while "%s" answers with %i shows at once and is sent later',
	async (...answer) => {
		trouble = answer;
		await read('a', 2);
		expect(ownSerie({ pathName: 'a' }).userData).toMatchObject({
			lastRead: at(2),
			progress: at(2)
		});
		trouble = undefined;
		await Promise.all([readings.sendReadings(), readings.sendReadings()]);
		expect(saved).toEqual(['a 2 of 2']);
	}
);

test('each user keeps what they have read, whoever signs in meanwhile', async () => {
	trouble = ['', 503];
	await read('a', 2);
	await signIn('bruno');
	await read('a', 4);
	trouble = undefined;
	await readings.sendReadings();
	expect(saved).toEqual(['a 4 of 4']);
	await signIn('ada');
	await readings.sendReadings();
	expect(saved).toEqual(['a 4 of 4', 'a 2 of 2']);
});

test('a device without room holds it in memory, and one odd file costs only itself', async () => {
	await writeDataFile(`${WAITING_PATH}/ada reading b.json`, null);
	await writeDataFile(`${WAITING_PATH}/ada reading c.json`, {
		reading: { lastRead: at(5), progress: at(5) }
	});
	trouble = ['', 503];
	await readings.sendReadings();
	await removeDataDir(WAITING_PATH);
	await read('a', 2);
	trouble = undefined;
	await readings.sendReadings();
	expect(saved.sort()).toEqual(['a 2 of 2', 'c 5 of 5']);
});

test('whoever has got further on another device stays there', async () => {
	further = 'a';
	await read('a', 3, { unchecked: true });
	expect(saved).toEqual(['a 3 of 7']);
});

test('whoever takes a series out of the library and in again begins it anew', async () => {
	await read('d', 5);
	learnOwn('d', { userData: { progress: at(1, 0) } }, performance.now() + 1);
	await read('d', 1);
	expect(ownSerie({ pathName: 'd' }).userData?.progress).toEqual(at(1));
});
