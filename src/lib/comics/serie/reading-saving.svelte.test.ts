/*
 * Runs the saving of reading positions against a mocked `fetch` and real files on the device. The
 * variables below steer the mock: a test sets `trouble`, `elsewhere`, `slow` or `record`, reads
 * some pages, and then looks at `saved`, `record` and the cached library record. Signing in
 * imports the saving module anew, so pending changes survive only through their files. The cached
 * records are shared by all tests, which is why many use a path name of their own.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeDataDir, removeDataDir, USER_FILES_PATH, writeDataFile } from '#lib/core/files.ts';
import type { LibraryUserData, User } from '#lib/core/records.ts';
import { logged, user } from '#lib/core/stores.ts';
import { setStatus } from './own-actions.ts';
import { loadUserData, cacheUserRecord, cachedSerie } from './user-records.ts';
import { readingSavingOf } from './reading-saving.ts';
import type { Moment } from './send-reading.ts';

let readings: typeof import('./reading-saving.ts');
let starts = 0;

/** Imports the module again, as after a restart of the app. */
async function signIn(username: string) {
	// A new query makes this a separate module with empty maps of instances and resumed users.
	// What it imports itself isn't loaded again.
	readings = await import(/* @vite-ignore */ `./reading-saving.ts?start=${++starts}`);
	user.set({ username } as User);
	logged.set(username);
}
const at = (chapter: number, page = 3) => ({ volume: 1, chapter, page });
const userDataOf = (pathName: string) => cachedSerie({ pathName }).userData ?? {};
function read(pathName: string, chapter: number, moment?: Moment) {
	const saving = readings.readingSavingOf(pathName);
	const reading = { lastRead: at(chapter), progress: at(chapter) };
	// Without a given moment, the page counts as displayed now, with whatever the cache holds for
	// the series at this point.
	return saving.save(reading, moment ?? saving.moment(userDataOf(pathName)));
}

/** Changes that the mocked service has accepted. */
let saved: string[];
/** Error response of the mocked service. */
let trouble: [body: string, status: number] | undefined;
/** Reading position that another device has saved. */
let elsewhere: { pathName: string; chapter: number; updatedAt?: string } | undefined;
/** Library record in the mocked service, without the reading position. */
let record: LibraryUserData;
/** Delays the automatic change of the status to "reading". */
let slow: Promise<unknown> | undefined;

beforeEach(async () => {
	await removeDataDir(USER_FILES_PATH);
	await makeDataDir(USER_FILES_PATH);
	[saved, trouble, elsewhere, slow] = [[], undefined, undefined, undefined];
	record = { status: 'reading', format: ['digital'] };
	// `trouble` comes first, so while it is set every request fails alike and neither `saved` nor
	// `record` changes.
	vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
		if (trouble) return new Response(trouble[0], { status: trouble[1] });
		if (url.endsWith('/library/add/v2')) {
			record.format!.push(JSON.parse(body as string).format);
			return new Response(null, { status: 204 });
		}
		// Only this list carries `updatedAt`. The single record below has the other device's
		// position without its time.
		if (method === 'POST')
			return Response.json({ page: elsewhere ? [elsewhere] : [], totalItems: 1 });
		if (method === 'GET') {
			const place = url.endsWith(`/${elsewhere?.pathName}`) ? at(elsewhere!.chapter) : at(1, 0);
			return Response.json({ ...record, lastRead: place, progress: place });
		}
		const { lastRead, progress, ...changes } = JSON.parse(body as string);
		// Holds back only the status "reading". A status that the user chooses is answered at once
		// and could overtake it.
		if (changes.status === 'reading') await slow;
		// An entry such as "e 7 of 9" means: series `e`, last read in chapter 7, progress up to
		// chapter 9. Requests without progress change `record` instead.
		if (progress) saved.push(`${url.split('/').at(-2)} ${lastRead.chapter} of ${progress.chapter}`);
		else Object.assign(record, changes);
		return new Response(null, { status: 204 });
	});
	await signIn('ada');
});
afterEach(() => vi.unstubAllGlobals());

// None of these answers may discard the position. Even a 404 or a 200 counts as temporary when a
// web page comes back, as from a Wi-Fi login.
test.each([
	['', 500],
	['', 503],
	['', 429],
	['', 401],
	['<h1>Not found</h1>', 404],
	['<h1>Sign in to the Wi-Fi</h1>', 200]
])('retries progress after the response "%s" with status %i', async (...answer) => {
	trouble = answer;
	await read('a', 2);
	expect(cachedSerie({ pathName: 'a' }).userData).toMatchObject({
		lastRead: at(2),
		progress: at(2)
	});
	trouble = undefined;
	// Both calls reach the same series, but sends are queued. The first success clears the unsent
	// change, so the later ones find nothing and the position is saved once.
	await Promise.all([readings.sendReadings(), readings.sendReadings()]);
	expect(saved).toEqual(['a 2 of 2']);
});

test('stores unsent progress per user', async () => {
	trouble = ['', 503];
	await read('a', 2);
	// The new module knows nothing of ada's page; it exists only in the file under that username,
	// and must not be sent for bruno.
	await signIn('bruno');
	await read('a', 4);
	trouble = undefined;
	await readings.sendReadings();
	expect(saved).toEqual(['a 4 of 4']);
	await signIn('ada');
	await readings.sendReadings();
	expect(saved).toEqual(['a 4 of 4', 'a 2 of 2']);
});

test('works without storage, and skips damaged files', async () => {
	// `null` has no reading and is skipped. The next file lacks the moment, so the present time
	// and an empty list of known positions stand in for it.
	await writeDataFile(`${USER_FILES_PATH}/ada reading b.json`, null);
	await writeDataFile(`${USER_FILES_PATH}/ada reading c.json`, {
		reading: { lastRead: at(5), progress: at(5) }
	});
	trouble = ['', 503];
	// Files are loaded once per user, so this has to happen before the folder goes. From then on,
	// `a` and `c` wait in memory.
	await readings.sendReadings();
	await removeDataDir(USER_FILES_PATH);
	await read('a', 2);
	trouble = undefined;
	await readings.sendReadings();
	// Sorted, because the series are sent side by side and their order isn't fixed.
	expect(saved.sort()).toEqual(['a 2 of 2', 'c 5 of 5']);
});

const [before, then, after] = ['11:59', '12:00', '12:01'].map((time) => `2026-06-15T${time}:00Z`);

// Columns after the title: the chapter read here at 12:00, the other device's chapter and time,
// the positions known here when the page was displayed, the expected requests, and the chapter
// shown in the end. In the last row chapter 7 was already known, so going back to 3 was the user's
// own step and wins over the later time.
test.each([
	['replaces an older position, but not the progress', 3, 7, before, [], ['e 3 of 7'], 3],
	['keeps a newer position from the other device', 3, 7, after, [], [], 7],
	['keeps a newer position, but saves further progress', 9, 7, after, [], ['e 7 of 9'], 7],
	['keeps the further position if a date is missing', 3, 7, undefined, [], [], 7],
	['replaces a newer position that was already loaded', 3, 7, after, [at(7)], ['e 3 of 7'], 3]
])('progress of two devices: %s', async (_, chapter, theirs, updatedAt, known, sent, shown) => {
	elsewhere = { pathName: 'e', chapter: theirs, updatedAt };
	await read('e', chapter, { date: then!, known });
	expect(saved).toEqual(sent);
	expect(cachedSerie({ pathName: 'e' }).userData?.lastRead).toEqual(at(shown));
});

test('resets the progress of a series that was removed and added again', async () => {
	await read('d', 5);
	// Stands for the fresh record of the series after it was added again. The time lies one
	// millisecond ahead, so that it counts as newer than what the first reading left. The progress
	// must then start from chapter 1 instead of staying at 5.
	cacheUserRecord('d', { userData: { progress: at(1, 0) } }, performance.now() + 1);
	await read('d', 1);
	expect(cachedSerie({ pathName: 'd' }).userData?.progress).toEqual(at(1));
});

// Columns after the title: the formats at the start, what happens once the service is back but
// before the page is sent, and the expected record.
test.each<[string, string[], () => unknown, object]>([
	[
		'gets the status "reading" and the digital format',
		['paper'],
		() => {},
		{ status: 'reading', format: ['paper', 'digital'] }
	],
	[
		'gets the status "reading" if choosing another one failed',
		['digital'],
		async () => {
			// `saveChoice` sets the unsent status aside during the request and puts it back after
			// an error, so the paused series can still become "reading".
			trouble = ['', 503];
			await setStatus('f', 'completed');
			trouble = undefined;
		},
		{ status: 'reading' }
	],
	[
		'keeps a status that the user chose afterwards',
		['digital'],
		() => setStatus('f', 'completed'),
		{ status: 'completed' }
	],
	[
		'stays paused if the user chose that status again',
		['digital'],
		() => setStatus('f', 'pause'),
		{ status: 'pause' }
	],
	[
		'keeps the changes made on another device',
		['paper', 'digital'],
		() => Object.assign(record, { status: 'drop', format: ['paper'] }),
		{ status: 'drop', format: ['paper'] }
	]
])(
	'a paused series that was read while the service was down %s',
	async (_, format, change, expected) => {
		Object.assign(record, { status: 'pause', format });
		// Puts "pause" and the formats into the cache, from which the moment below takes what the
		// user had when reading.
		await loadUserData('f');
		trouble = ['', 503];
		// Takes the instance from the ordinary import, not from `readings`: other modules can't
		// reach the restarted copy.
		const saving = readingSavingOf('f');
		const readerSettings = { layout: 'double' } as LibraryUserData['readerSettings'];
		const reading = { lastRead: at(2), progress: at(2), readerSettings };
		await saving.save(reading, saving.moment(userDataOf('f')));
		trouble = undefined;
		await change();
		await saving.send();
		// The second send must change nothing, neither the status nor the number of saved
		// positions.
		await saving.send();
		expect(record).toMatchObject({ ...expected, readerSettings });
		expect(saved).toEqual(['f 2 of 2']);
	}
);

test('a status chosen while the automatic change is still being saved stays', async () => {
	record.status = 'planToRead';
	await loadUserData('g');
	slow = new Promise((done) => setTimeout(done, 100));
	const saving = readingSavingOf('g');
	const place = { lastRead: at(2), progress: at(2) };
	const reading = saving.save(place, saving.moment(userDataOf('g')));
	// Waits until the automatic change is visible, so that the user's choice falls into the time
	// when its request is still held back.
	await expect.poll(() => cachedSerie({ pathName: 'g' }).userData?.status).toBe('reading');
	// If both requests ran at once, "pause" would arrive first and the delayed "reading" would
	// replace it.
	await Promise.all([reading, setStatus('g', 'pause')]);
	expect(record.status).toBe('pause');
});
