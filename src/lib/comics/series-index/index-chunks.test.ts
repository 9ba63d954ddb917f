/*
 * Runs synchronisations against a service in the same process: the stubbed `fetch` passes requests
 * to it, and a map replaces the storage of the device. Each call of `start` creates a new index
 * over the same map, so calling it again within a test simulates a restart. Between starts, the
 * tests change the series of the service, the stored entries or the simulated failures. The last
 * table checks the comparison of chunk lists alone.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { buildService } from '../../../../service/app.ts';
import { diffHashTable, type HashTableEntry } from './index-chunks.ts';
import { SearchIndex } from './search-index.ts';

const HOST = 'http://content.test';

const service = buildService({ publicUrl: HOST });
const { series } = service.state;

/** Simulated storage of the device, which survives restarts. */
let files: Map<string, HashTableEntry>;
/** Chunks requested since the last start. */
let asked: string[];
/** Mocked status code of a response; 0 simulates a network error. */
let refuse: (url: string) => number | undefined;

beforeEach(() => {
	// The service is shared by all tests, and some of them replace its series.
	service.state.series = series;
	files = new Map();
	refuse = () => undefined;
	vi.spyOn(console, 'warn').mockImplementation(() => {});
	vi.stubGlobal('fetch', async (url: string) => {
		// Recorded before a failure is simulated, so failed attempts count as well. A request for
		// `/1-x.json.gz` is recorded as `1-x`.
		if (url.endsWith('.gz')) asked.push(url.slice(HOST.length + 1).replace('.json.gz', ''));
		const status = refuse(url);
		// Needs its own check, because 0 is falsy and would pass as "no failure" below.
		if (status === 0) throw new TypeError('Failed to fetch');
		if (status) return new Response('{}', { status });
		const { statusCode, rawPayload } = await service.inject(url.slice(HOST.length));
		return new Response(new Uint8Array(rawPayload), { status: statusCode });
	});
});

afterAll(async () => {
	vi.unstubAllGlobals();
	await service.close();
});

/** Simulates a restart of the app with the same storage. */
async function start(save?: () => Promise<void>) {
	asked = [];
	const write = async (entry: HashTableEntry, stale: string[] = []) => {
		for (const cursor of stale) files.delete(cursor);
		// Stores a copy, so that later changes to the entry don't reach the simulated storage.
		files.set(entry.cursor, structuredClone(entry));
	};
	const index = new SearchIndex(HOST, 20, 'app', save ?? write, async () => [...files.values()]);
	await index.loaded;
	return index;
}

test('downloads everything on a new device and nothing on the next start', async () => {
	const index = await start();
	expect(() => index.search()).toThrow('fetchData first!');
	expect(await index.sync()).toEqual({ error: false, msg: 'Sync completed!' });
	const { pathName, title, category, genres, status } = series[0]!;
	expect(index.get(pathName)).toMatchObject({
		title,
		status,
		category: category.name,
		genres: genres.map(({ name }) => name)
	});

	const again = await start();
	expect(again.textIndex.size).toBe(series.length);
	expect(await again.sync()).toEqual({ error: false, msg: 'Already synced' });
	expect(asked).toEqual([]);
});

test('downloads only the chunk of a changed series', async () => {
	await (await start()).sync();
	const title = { it: 'Un titolo mai visto', en: '', jp: '' };
	service.state.series = series.map((serie, n) => (n === 70 ? { ...serie, title } : serie));

	const index = await start();
	await index.sync();
	expect(asked).toHaveLength(1);
	expect(index.find('mai visto').slice()[0]?.pathName).toBe(series[70]!.pathName);
	// Another start reads the title from storage, which shows that the changed chunk was also
	// saved.
	expect((await start()).get(series[70]!.pathName)?.title).toEqual(title);
});

test('deletes obsolete chunks of a shorter catalogue', async () => {
	await (await start()).sync();
	const before = files.size;
	service.state.series = series.slice(0, 90);
	await (await start()).sync();
	expect(files.size).toBe(2);
	// Makes sure that the full catalogue needs more than the two chunks left for 90 series;
	// otherwise nothing would have been deleted.
	expect(before).toBeGreaterThan(2);
	expect((await start()).textIndex.size).toBe(90);
});

test('downloads damaged, outdated and missing chunks only', async () => {
	await (await start()).sync();
	const [damaged, outdated, missing] = [...files.values()];
	// Keeps the hash and valid JSON, so the damage only shows when the rows are decoded.
	// `CatalogueBuilder` records a hash only after that succeeds.
	files.set(damaged!.cursor, { ...damaged!, chunk: '[1,2,3]' });
	files.set(outdated!.cursor, { ...outdated!, hash: 'abc1.1.4' });
	files.delete(missing!.cursor);

	const index = await start();
	expect(index.textIndex.size).toBeGreaterThan(0);
	await index.sync();
	expect(asked).toHaveLength(3);
	expect(index.textIndex.size).toBe(series.length);
	expect((await start()).textIndex.size).toBe(series.length);
});

test('continues an interrupted synchronisation', async () => {
	// The current request is already in `asked`, so two chunks arrive and the third fails. The
	// list of chunks is requested while `asked` is still empty.
	refuse = () => (asked.length > 2 ? 0 : undefined);
	const { error } = await (await start()).sync();
	expect(error).toBe(true);
	refuse = () => undefined;

	const index = await start();
	const kept = files.size;
	expect(kept).toBe(2);
	// The two stored chunks are searchable before the synchronisation continues.
	expect(index.find('', {}).length).toBeGreaterThan(0);
	expect((await index.sync()).error).toBe(false);
	expect(asked.length).toBe(files.size - kept);
	expect(index.textIndex.size).toBe(series.length);
});

test('tries a failing chunk three times', async () => {
	// Chunk names start with the cursor and a hyphen, so this only affects the chunk with cursor
	// 1. Its failure doesn't make the synchronisation report an error, but leaves it out of the
	// storage until a later one succeeds.
	refuse = (url) => (url.includes('/1-') ? 500 : undefined);
	const index = await start();
	expect(await index.sync()).toEqual({ error: false, msg: 'Sync completed!' });
	expect(asked.filter((name) => name.startsWith('1-'))).toHaveLength(3);
	expect(files.has('1')).toBe(false);
	refuse = () => undefined;
	await index.sync();
	expect(index.textIndex.size).toBe(series.length);
});

test('works with full storage', async () => {
	// Each save fails, so the complete index can only come from the downloaded chunks in memory.
	const index = await start(() => Promise.reject(new Error('Quota exceeded')));
	expect((await index.sync()).error).toBe(false);
	expect(index.textIndex.size).toBe(series.length);
});

test.each([
	['a missing list of chunks', () => 404, 'Hashtable not found'],
	[
		'chunks that all fail to download',
		(url: string) => (url.endsWith('.gz') ? 500 : undefined),
		'No series'
	],
	['a network error', () => 0, new TypeError('Failed to fetch')]
])('reports an error for %s', async (_, answer, msg) => {
	refuse = answer;
	expect(await (await start()).sync()).toEqual({ error: true, msg });
});

// Each case lists the names from the server as cursor and hash, the stored hashes by cursor, the
// names to download, and the cursors to delete, grouped by the changed chunk they are deleted
// with. In the third case, chunk 3 has a new hash and 2 is gone, so saving 3 also removes 2.
// Without a changed chunk, as in the fourth case, nothing triggers the deletion. The last case
// needs numeric order, because as text "10" would come before "9".
test.each<[string, string[], Record<string, string>, string[], Record<string, string[]>]>([
	['downloads all chunks if none is stored', ['b-1', 'a-2'], {}, ['b-1', 'a-2'], {}],
	['downloads nothing if all chunks are up to date', ['0-x', '1-y'], { 0: 'x', 1: 'y' }, [], {}],
	[
		'deletes an obsolete chunk with the next changed one',
		['0-x', '3-z'],
		{ 0: 'x', 2: 'y', 3: 'y' },
		['3-z'],
		{ 3: ['2'] }
	],
	['keeps an obsolete last chunk if no other has changed', ['0-x'], { 0: 'x', 1: 'y' }, [], {}],
	['sorts changed chunks by number', ['10-b', '9-b'], { 9: 'a', 10: 'a' }, ['9-b', '10-b'], {}]
])('compares the lists of chunks: %s', (_, names, stored, chunksToFetch, chunksToDelete) => {
	expect(diffHashTable(names, stored)).toEqual({ chunksToFetch, chunksToDelete });
});
