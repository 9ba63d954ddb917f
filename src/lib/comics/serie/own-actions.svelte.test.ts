import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LibraryUserData } from '#lib/core/records.ts';
import { subscribe } from '#lib/core/saving/events.ts';
import { isWished } from '#lib/core/series.ts';
import { logged } from '#lib/core/stores.ts';
import { saveWishes, setStatus } from './own-actions.ts';
import { cachedSerie, loadUserData } from './user-records.ts';

/** Requests that the mocked service hasn't answered yet. */
let pending: { asked: string; answer: (outcome?: 'refused' | 'lost') => Promise<void> }[];
/** Library record in the mocked service. */
let record: LibraryUserData & { wishlist: { digital: number[] } };

beforeEach(async () => {
	pending = [];
	record = { status: 'pause', format: ['digital'], wishlist: { digital: [] } };
	vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
		if (method === 'GET') return Response.json(record);
		const { digital = [], status } = JSON.parse(body as string);
		const isAdded = url.includes('/add/');
		const response = Promise.withResolvers<Response>();
		pending.push({
			asked: status ?? `${isAdded ? '+' : '-'}${digital}`,
			async answer(outcome) {
				const others = record.wishlist.digital.filter((number) => !digital.includes(number));
				if (outcome === 'refused') response.resolve(new Response('DOWN', { status: 500 }));
				else if (status) record = { ...record, status };
				else
					record = { ...record, wishlist: { digital: isAdded ? [...others, ...digital] : others } };
				if (outcome === 'lost') response.reject(new TypeError());
				response.resolve(new Response(null, { status: 204 }));
				await new Promise((resolve) => setTimeout(resolve));
			}
		});
		return response.promise;
	});
	logged.set('token');
	await loadUserData('luna');
});
afterEach(() => vi.unstubAllGlobals());

const asked = () => pending.map(({ asked }) => asked);

test('the last change of a wish is saved, without waiting for other volumes', async () => {
	const wishes = [
		saveWishes('luna', [2, 3], true),
		saveWishes('luna', [2], false),
		saveWishes('luna', [4], true)
	];
	await expect.poll(asked).toEqual(['+2,3', '+4']);
	await pending[0]!.answer('lost');
	await expect.poll(asked).toEqual(['+2,3', '+4', '-2']);
	for (const { answer } of pending.slice(1)) await answer();
	await Promise.all(wishes);
	expect(record.wishlist.digital).toEqual([3, 4]);
	const { userData } = cachedSerie({ pathName: 'luna' });
	await expect.poll(() => [2, 3, 4].filter((number) => isWished(userData, number))).toEqual([3, 4]);
});

test('lists are told the status that remains after another one was refused', async () => {
	const told: unknown[] = [];
	const stop = subscribe('library', ({ userData }) => told.push(userData?.status));
	const changes = [setStatus('luna', 'reading'), setStatus('luna', 'drop')];
	await expect.poll(asked).toEqual(['reading']);
	await pending[0]!.answer();
	await expect.poll(asked).toEqual(['reading', 'drop']);
	await pending[1]!.answer('refused');
	await Promise.all(changes);
	await expect.poll(() => told.at(-1)).toBe('reading');
	stop();
});
