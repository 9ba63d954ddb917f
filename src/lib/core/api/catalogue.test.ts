/*
 * Checks how getTags chooses between its cache file, a shared request and a new one. The file
 * functions work on a Map, and the stubbed fetch answers with `fresh`, so the data shows the
 * source: `old` comes from the file that a test stored, `fresh` from a request or from the file
 * written after it. The tests set the stores and the age of the file, then count the requests.
 */
import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Tag, TagsCacheEntry } from '../records.ts';
import { forceCachesRefreshKey, offlineNavigation, tagsCacheVersion } from '../stores.ts';
import { getTags } from './catalogue.ts';

const HOUR = 60 * 60 * 1000;
const old: Tag[] = [{ _id: '1', name: 'Old' }];
const fresh: Tag[] = [{ _id: '2', name: 'New' }];
const request = { type: 'genre', useCache: true, cachePath: '/genres.json' } as const;

const files = new Map<string, unknown>();
vi.mock('../files.ts', () => ({
	readDataJson: async (path: string) => files.get(path),
	// `set` returns the Map, so the negation gives false, which getTags passes on as `writeError`.
	writeDataFile: async (path: string, value: unknown) => !files.set(path, value)
}));
vi.mock('../preferences.ts', () => ({
	FORCE_CACHES_REFRESH_KEY: 'forceCachesRefreshKey',
	savePreference: vi.fn()
}));

/**
 * Builds a Response for each call, because a body can be read only once.
 */
const send = vi.fn(async () => Response.json(fresh));
vi.stubGlobal('fetch', send);

const store = (age: number) =>
	files.set(request.cachePath, { data: old, timestamp: Date.now() - age } satisfies TagsCacheEntry);

beforeEach(() => {
	files.clear();
	send.mockClear();
	offlineNavigation.set(false);
	tagsCacheVersion.set(1);
});

test('uses the cached list for a day, or without limit while offline', async () => {
	store(23 * HOUR);
	expect(await getTags(request)).toMatchObject({ data: old, error: false });
	// Too old while online, but the age doesn't count offline.
	store(24 * HOUR);
	offlineNavigation.set(true);
	expect(await getTags(request)).toMatchObject({ data: old, error: false });
	expect(send).not.toHaveBeenCalled();

	offlineNavigation.set(false);
	// The cache file has a timestamp in the future, as after a change of the device's clock.
	store(-HOUR);
	expect(await getTags(request)).toMatchObject({ data: fresh, error: false });
	expect(files.get(request.cachePath)).toMatchObject({ data: fresh });

	// A recent timestamp doesn't help a file without tags: it counts as absent.
	files.set(request.cachePath, { timestamp: Date.now() });
	expect(await getTags(request)).toMatchObject({ data: fresh, error: false });

	files.clear();
	offlineNavigation.set(true);
	expect(await getTags(request)).toMatchObject({ data: 'no data', error: true });
});

test('concurrent calls share a request per list', async () => {
	const answers = await Promise.all([
		getTags(request),
		getTags(request),
		getTags({ ...request, type: 'category', cachePath: '/categories.json' })
	]);
	expect(answers.map(({ data }) => data)).toEqual([fresh, fresh, fresh]);
	// Three calls, but the two for genres share one request.
	expect(send).toHaveBeenCalledTimes(2);
});

test('a new cache version reloads the list once', async () => {
	store(0);
	tagsCacheVersion.set(2);
	// The failure leaves the saved version at 1, so the next call sends the second request. That
	// one succeeds, and the third call reads the file.
	send.mockResolvedValueOnce(new Response('', { status: 500 }));
	expect(await getTags(request)).toMatchObject({ error: true });
	expect(get(forceCachesRefreshKey)).toEqual({ tagsCache: 1 });
	expect(await getTags(request)).toMatchObject({ data: fresh });
	expect(await getTags(request)).toMatchObject({ data: fresh });
	expect(send).toHaveBeenCalledTimes(2);
});
