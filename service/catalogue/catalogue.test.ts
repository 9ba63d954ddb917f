/*
 * Checks the catalogue through its HTTP routes, using requests injected into a service that is
 * built once and closed after the last test. The collection tests compare the answers with the
 * service's own state, while the publisher test compares several answers with one another.
 */
import { afterAll, expect, test } from 'vitest';
import { buildService } from '../app.ts';
import type { Serie } from './model.ts';

const main = '/main/v1';
const service = buildService();
afterAll(() => service.close());

/**
 * An empty response body reads as an empty page, because parsing it as JSON would throw.
 */
async function post(path: string, payload: object = {}) {
	const response = await service.inject({ method: 'POST', url: main + path, payload });
	return response.body ? response.json() : { page: [], totalItems: 0 };
}

const inCategory = (name: string) => (serie: Serie) => serie.category.name === name;
const ofPublisher = (name: string) => (serie: Serie) =>
	serie.editors.some(({ editor }) => editor.name === name);

test.each([
	['comics', inCategory('Comics')],
	['manga', inCategory('Manga')],
	['italiano', inCategory('Italiano')],
	['girandola', inCategory('Girandola')],
	['mirovale', ofPublisher('Mirovale')],
	['tuonoblu', ofPublisher('Tuonoblu')],
	['lanterna', ofPublisher('Casa Lanterna')],
	['kessandra', ({ hiddengenres }: Serie) => hiddengenres.includes('Kessandra')],
	['subscription', ({ subscription }: Serie) => subscription]
])('the collection "%s" contains only its own series', async (name, belongs) => {
	const response = await service.inject(`${main}/collections/${name}/rows?limit=50`);
	const rows: { carousel: { series: { pathName: string }[] } }[] = response.json().carousels;
	// Without this, a collection with no rows would pass the check for strangers.
	expect(rows.length).toBeGreaterThan(3);
	const shown = new Set(rows.flatMap(({ carousel }) => carousel.series.map((one) => one.pathName)));
	const strangers = service.state.series.filter(
		(serie) => shown.has(serie.pathName) && !belongs(serie)
	);
	expect(strangers.map(({ pathName }) => pathName)).toEqual([]);
});

test('pages the publishers, with the number of series and the playlists of each', async () => {
	const sort = { field: 'name', direction: 'asc' };
	const first = await post('/search/editors?limit=24', { sort });
	const { _id, name } = first.page.at(-1);
	// The cursor carries both the identifier and the sort value of the last item; the name is
	// encoded because it may hold spaces or other special characters.
	const cursor = `lastItemId=${_id}&lastItemSortField=${encodeURIComponent(name)}`;
	const second = await post(`/search/editors?limit=24&${cursor}`, { sort });
	// Holds only while two pages are enough, that is, with at most 48 publishers.
	expect(second.page.length).toBe(first.totalItems - 24);

	// Sorts a copy, so the page keeps the order in which it arrived.
	const largest = [...first.page].sort((a, b) => b.series - a.series)[0];
	const filter = { editor: largest._id, type: ['Editor'] };
	const playlists = await post('/search/playlists?limit=12', { filter });
	expect(playlists.totalItems).toBeGreaterThan(12);
	const { series } = (await service.inject(`${main}/editors/${largest._id}`)).json();
	expect(series.total).toBe(largest.series);
});
