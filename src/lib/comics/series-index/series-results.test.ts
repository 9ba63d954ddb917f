import { get } from 'svelte/store';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { buildService } from '../../../../service/app.ts';
import { seriesSearchReady } from '#lib/core/stores.ts';
import { createAppSearchIndex, findSeries, getSuggestedSeries } from './series-index.ts';
import { SeriesResults } from './series-results.svelte.ts';

const service = buildService({ publicUrl: 'http://service.test' });

interface Call {
	method?: 'GET' | 'POST';
	headers?: Record<string, string>;
	body?: string;
}

beforeAll(() => {
	vi.stubGlobal('fetch', async (url: string, { method, headers, body }: Call = {}) => {
		const path = url.slice(new URL(url).origin.length);
		const answer = await service.inject({ method, url: path, headers, payload: body });
		const { statusCode: status, rawPayload } = answer;
		return new Response(status === 204 ? null : new Uint8Array(rawPayload), { status });
	});
});

afterAll(async () => {
	vi.unstubAllGlobals();
	await service.close();
});

const paths = (list: readonly { pathName: string }[]) => list.map(({ pathName }) => pathName);

// These tests depend on their order: they simulate the first start on a new device.
test('uses the service until the local index is available', async () => {
	const results = new SeriesResults(10);
	const criteria = { mustBePaper: true, sort: { field: 'title', direction: 'asc' } };
	results.search('', criteria);
	expect([results.loading, results.ready, results.error]).toEqual([true, false, false]);
	await vi.waitFor(() => expect(results.ready).toBe(true), 5000);
	await results.more();
	const asked = paths(results.items);
	expect(asked).toHaveLength(20);

	const narrow = new SeriesResults();
	vi.useFakeTimers();
	// The service has no filter for years.
	narrow.search('', { fromYear: 2020 });
	await vi.advanceTimersByTimeAsync(10_000);
	expect([narrow.loading, narrow.error]).toEqual([true, false]);
	await vi.advanceTimersByTimeAsync(10_000);
	expect([narrow.loading, narrow.error]).toEqual([false, true]);
	void narrow.more();
	expect([narrow.loading, narrow.error]).toEqual([true, false]);
	vi.useRealTimers();

	const [first, second] = service.state.series.filter(({ show }) => show);
	const wanted = [second!.pathName, 'unknown', first!.pathName];
	expect(paths(await findSeries(wanted))).toEqual([wanted[0], wanted[2]]);

	expect(get(seriesSearchReady)).toBe(false);
	expect(await createAppSearchIndex()).not.toBe('error');
	expect(get(seriesSearchReady)).toBe(true);
	await vi.waitFor(() => expect(narrow.error).toBe(false));
	expect(narrow.empty).toBe(false);
	expect(paths(results.items)).toEqual(asked);
	expect(paths(await findSeries(wanted))).toEqual([wanted[0], wanted[2]]);
}, 30_000);

test('lists are paginated independently', async () => {
	const one = new SeriesResults(10);
	const other = new SeriesResults(10);
	one.search('', { mustBeDigital: true });
	other.search('', { mustBePaper: true });
	const begin = paths(one.items);
	await one.more();
	expect(one.items.every(({ digital }) => digital)).toBe(true);
	expect(paths(one.items).slice(0, 10)).toEqual(begin);
	expect([new Set(paths(one.items)).size, other.items.length]).toEqual([20, 10]);
	while (!one.complete) await one.more();
	expect(one.items.length).toBe(one.totalItems);
	one.search('no such series at all');
	expect([one.empty, one.totalItems]).toEqual([true, 0]);
});

test('doesn’t display a series twice while results are changing', async () => {
	vi.stubGlobal('requestAnimationFrame', setTimeout);
	const results = new SeriesResults(20, 9);
	results.search();
	await vi.waitFor(() => expect(results.items).toHaveLength(20));
	results.search('', { selectedPathName: paths(results.items).slice(1) });
	const shown = paths(results.items);
	expect(shown.length).toBeGreaterThan(9);
	expect(new Set(shown).size).toBe(shown.length);
});

test('always suggests ten other digital series', async () => {
	const [serie] = service.state.series;
	const { pathName } = serie!;
	for (const genres of [['Azione'], ['Western', 'Musicale'], ['None']]) {
		const suggested = await getSuggestedSeries({ pathName, category: 'Manhua', genres });
		expect(new Set(paths(suggested)).size).toBe(10);
		expect(suggested.every((other) => other.digital && other.pathName !== pathName)).toBe(true);
	}
});
