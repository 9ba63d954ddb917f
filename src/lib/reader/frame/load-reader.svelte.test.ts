import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { chapterFolder, serieFolder } from '#lib/comics/chapters/device-chapters.ts';
import { readDevice, readRecords } from '#lib/comics/downloads/device-series.svelte.ts';
import { makeLibraryDir, removeLibraryDir, writeLibraryJson } from '#lib/core/files.ts';
import { SIMULPUB_VOLUME, type LibraryUserData, type User } from '#lib/core/records.ts';
import {
	logged,
	offlineNavigation,
	subscriptions,
	UNKNOWN_SUBSCRIPTIONS,
	user
} from '#lib/core/stores.ts';
import { closedReason } from './closed-reason.ts';
import { loadReader } from './load-reader.ts';

beforeEach(() => {
	user.set({ username: 'ada' } as User);
	logged.set('ada');
});

afterEach(async () => {
	vi.unstubAllGlobals();
	offlineNavigation.set(false);
	subscriptions.set(UNKNOWN_SUBSCRIPTIONS);
	await removeLibraryDir(serieFolder('luna-storta'));
});

const place = { volume: 1, chapter: 2 };
const serie = {
	pathName: 'luna-storta',
	title: { it: 'Luna storta' },
	volumes: [{ number: 1, chapters: [{ number: 2, pages: 2 }] }]
};

async function store(userData: LibraryUserData, volume = place.volume) {
	const folder = chapterFolder('luna-storta', { ...place, volume });
	await makeLibraryDir(folder);
	await writeLibraryJson(`${serieFolder('luna-storta')}/serieData.json`, { ...serie, userData });
	await writeLibraryJson(`${folder}/chapterData.json`, {
		number: 2,
		subscription: { monthlyReadings: [], lifeReadings: [] },
		pagesLink: ['/pages/1', '/pages/2'],
		whole: true,
		downloaded: true
	});
}

test.each([
	['can be read during the subscription', [{ active: true }], [], undefined],
	['can’t be read after the subscription has ended', [{ active: false }], [], 'subscription-ended'],
	[
		'of a bought volume can be read after the subscription has ended',
		[{ active: false }],
		[{ volume: 1 }],
		undefined
	],
	['can be read if no subscription was stored', UNKNOWN_SUBSCRIPTIONS, [], undefined],
	['can’t be read without a subscription', [{}], [], 'subscription-ended']
])('offline, downloaded chapters %s', async (_, records, purchased, reason) => {
	await store({ purchased });
	offlineNavigation.set(true);
	subscriptions.set(records);
	const data = await loadReader('luna-storta', { ...place, page: 1 });
	expect(closedReason(data!, true)).toBe(reason);
	expect(data!.serie.chapter.pages).toHaveLength(reason ? 0 : 2);
});

test('offline, opens a downloaded chapter that has moved to another volume', async () => {
	await store({ purchased: [{ volume: place.volume }] }, SIMULPUB_VOLUME);
	offlineNavigation.set(true);
	const data = await loadReader('luna-storta', { ...place, page: 1 });
	expect(data!.serie.chapter.pages).toHaveLength(2);
});

test('opens a downloaded chapter before the service responds, or at another device’s position', async () => {
	await store({ progress: { ...place, page: 1 } });
	subscriptions.set([{ active: true }]);
	let answer = () => {};
	const answered = new Promise<void>((resolve) => (answer = resolve));
	vi.stubGlobal('fetch', async (url: string) => {
		await answered;
		const latest = { ...place, page: 2 };
		return Response.json(
			url.includes('/library/') ? { lastRead: latest, progress: latest } : serie
		);
	});
	const open = () => loadReader('luna-storta', { ...place, page: 1 }, true);
	const data = await open();
	expect(data!.serie).toMatchObject({ recordKnown: false, myStats: { progress: place } });
	answer();
	expect(await data!.update).toMatchObject({
		recordKnown: true,
		myStats: { lastRead: { page: 2 } }
	});
	expect((await open())!.serie.reading).toMatchObject({ page: 2 });
});

test.each([
	['doesn’t exist', 404, null],
	['couldn’t be loaded', 500, undefined]
])('returns no data for a series that %s', async (_, status, answer) => {
	vi.stubGlobal('fetch', async () => Response.json({ message: '' }, { status }));
	expect(await loadReader('luna-storta', { ...place, page: 1 })).toBe(answer);
});

test('opens a downloaded chapter in its new volume, also offline from then on', async () => {
	await store({}, SIMULPUB_VOLUME);
	const weekly = [{ ...serie.volumes[0], number: SIMULPUB_VOLUME }];
	const stored = { ...serie, volumes: weekly, downloadedVolumes: weekly };
	await writeLibraryJson(`${serieFolder('luna-storta')}/serieData.json`, stored);
	await readDevice(await readRecords(), () => false);
	subscriptions.set([{ active: true }]);
	let { volumes } = serie;
	vi.stubGlobal('fetch', async (url: string) =>
		Response.json(url.includes('/library/') ? {} : { ...serie, volumes })
	);
	const open = (goesOn = false) => loadReader('luna-storta', { ...place, page: 1 }, goesOn);
	expect((await open())!.serie.reading).toMatchObject(place);

	// A volume that was taken off sale must stay readable.
	volumes = [];
	const data = await open(true);
	expect(data!.serie.reading).toMatchObject(place);
	await data!.update;
	offlineNavigation.set(true);
	expect((await open())!.serie.reading).toMatchObject(place);
});
