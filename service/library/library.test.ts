/*
 * Checks the library routes against a complete service, with requests injected instead of sent
 * over the network. Two sessions with fixed tokens stand for the owner of a library and for
 * somebody who is no friend of a private profile. The tests share one service and only read from
 * it, so their order doesn't matter.
 */
import { afterAll, expect, test } from 'vitest';
import { buildService } from '../app.ts';

const main = '/main/v1';
const service = buildService({
	tokens: { 'lettore@example.com': 'reader', 'nuovo@example.com': 'stranger' }
});
afterAll(() => service.close());

async function post(path: string, payload: object = {}, token = 'reader') {
	const headers = { authorization: `Bearer ${token}` };
	const response = await service.inject({ method: 'POST', url: main + path, payload, headers });
	// Handlers that return nothing give an empty body, on which `json()` would throw.
	return { status: response.statusCode, data: response.body ? response.json() : undefined };
}

interface Entry {
	pathName: string;
	title: { it: string };
	genres: { name: string }[];
	userData: { status: string; format: string[]; purchased: { volume: number }[] };
}

/**
 * The tests compare whole lists, so the limit has to exceed the size of the library.
 */
const shelf = async (filter: object): Promise<Entry[]> =>
	(await post('/users/lettore/library/all?limit=200', { filter })).data?.page ?? [];

// Each row pairs a filter with the same condition written as a function of the returned entry.
test.each([
	[{ status: ['pause', 'drop'] }, ({ userData }: Entry) => /pause|drop/.test(userData.status)],
	[{ genres: ['Horror'] }, ({ genres }: Entry) => genres.some(({ name }) => name === 'Horror')],
	[{ seriesTitle: 'notte' }, ({ title }: Entry) => /\bnotte/i.test(title.it)],
	// The filters `purchased`, `paper` and `digital` are combined with OR.
	[
		{ purchased: true, paper: true, digital: false },
		({ userData }: Entry) => userData.purchased.length > 0 || userData.format.includes('paper')
	]
])('the filter %j returns exactly the matching series', async (filter, fits) => {
	const found = await shelf(filter);
	// Without this, a filter that matches nothing could pass by comparing two empty lists.
	expect(found.length).toBeGreaterThan(0);
	// Compares the order as well, so a filter must not change the sorting.
	expect(found).toEqual((await shelf({})).filter(fits));
});

test('has a receipt for every purchased volume', async () => {
	for (const { pathName, userData } of await shelf({ purchased: true })) {
		const { data } = await post('/payments/transactions/volumes?limit=50', {
			filter: { pathName }
		});
		const paid = data.page
			.filter((one: { status: string; gift: boolean }) => one.status === 'paid' && !one.gift)
			.flatMap((one: { series: { volumes: { number: number }[] }[] }) => one.series[0]!.volumes)
			.map(({ number }: { number: number }) => number);
		const owned = userData.purchased.map(({ volume }) => volume);
		// `sort` orders numbers as text here, 10 before 2, but it treats both lists alike. A
		// volume paid for twice would fail.
		expect(paid.sort(), pathName).toEqual(owned.sort());
	}
});

test('shows the library of a private profile only to friends', async () => {
	for (const list of ['library/all', 'wishlist']) {
		const path = `/users/la_nuvoletta/${list}`;
		// An empty answer is fine too; only the refusal below has an exact status.
		expect((await post(path)).status).toBeLessThan(300);
		expect((await post(path, {}, 'stranger')).status).toBe(403);
	}
});
