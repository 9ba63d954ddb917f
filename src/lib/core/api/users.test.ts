/*
 * Tests profile saves, library pages and wallet refreshes with fetch replaced, checking both the
 * requests sent and the values that reach the stores. A profile save first loads the current
 * record, then sends the merged one with PUT, so the last call after a successful save holds the
 * saved body. The fetch mock is reset before each test, but the stores keep their values.
 */
import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Serie, User } from '../records.ts';
import { logged, user, wallet } from '../stores.ts';
import { refreshWallet } from './shop.ts';
import { getUserLibrary, saveProfile } from './users.ts';

vi.mock('../preferences.ts', () => ({ savePreference: vi.fn(), USER_KEY: 'user' }));
const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();
vi.stubGlobal('fetch', send);
const sentBody = () => JSON.parse(send.mock.lastCall![1].body as string);

// The reset also removes queued one-time answers and recorded calls. A new Response is made per
// call because a body can be read only once.
beforeEach(() => {
	send.mockReset().mockImplementation(async () => Response.json({}));
});

const anna: User = {
	_id: 'u1',
	username: 'anna',
	email: 'anna@example.com',
	birthday: '1990-05-01T00:00:00.000Z',
	settings: {
		newsletter: false,
		privateProfile: true,
		notifications: { friends: { gifts: true, requests: true }, community: { reactions: true } }
	},
	favoriteCharacters: [{ _id: 'c1', name: 'Ada' }]
};

test('concurrent profile changes don’t overwrite each other', async () => {
	logged.set('anna');
	const billing = { billing_info: { card: '1234' }, subBillingInfo: { card: '1234' } };
	let stored: object = anna;
	send.mockImplementation(async (_, { method, body }) => {
		// The request holds the favourites as plain IDs, so they are left out to keep full records
		// in the simulated service.
		const { favoriteCharacters: _favorites, ...sent } =
			method === 'PUT' ? JSON.parse(body as string) : {};
		// The sent settings replace the stored ones whole, so a save based on an outdated record
		// would lose the other save's newsletter setting.
		stored = { ...stored, ...sent };
		// Billing data comes with each answer, but is expected neither in the sent body nor in the
		// user store.
		return Response.json({ ...stored, ...billing });
	});
	await Promise.all([
		saveProfile({ bio: 'Ciao', settings: { newsletter: true } }),
		saveProfile({
			location: 'Roccasalmastra',
			settings: { showLatestReviews: false, notifications: { friends: { gifts: false } } }
		})
	]);
	expect(sentBody()).toEqual({
		_id: 'u1',
		username: 'anna',
		email: 'anna@example.com',
		bio: 'Ciao',
		location: 'Roccasalmastra',
		birthday: '1990-05-01',
		settings: {
			newsletter: true,
			privateProfile: true,
			showLatestReviews: false,
			notifications: { friends: { gifts: false, requests: true }, community: { reactions: true } }
		},
		favoriteCharacters: ['c1']
	});
	expect(get(user)).toEqual(stored);
});

test('sends changed favourite series as path names, and unchanged ones as IDs if they have some', async () => {
	const [luna, nido] = [
		{ _id: 's1', pathName: 'luna' },
		{ _id: 's2', pathName: 'nido' }
	] as Serie[];
	send.mockImplementation(async () => Response.json({ ...anna, favoriteSeries: [luna] }));
	await saveProfile({ bio: 'Ciao' });
	expect(sentBody().favoriteSeries).toEqual(['s1']);
	// The field is among the changes here, so path names are sent although both series have IDs.
	await saveProfile({ favoriteSeries: [luna!, nido!] });
	expect(sentBody().favoriteSeries).toEqual(['luna', 'nido']);
	// The series without an ID makes the whole unchanged list switch to path names, including the
	// one for luna.
	send.mockImplementation(async () =>
		Response.json({ ...anna, favoriteSeries: [luna, { pathName: 'orto' }] })
	);
	await saveProfile({ bio: 'Ciao' });
	expect(sentBody().favoriteSeries).toEqual(['luna', 'orto']);
});

test('keeps what the response to a saved profile lacks: counters, and details of favourites', async () => {
	vi.spyOn(console, 'error').mockImplementation(() => {});
	const overview = { friends: 3 };
	const favorites = {
		favoriteSeries: [{ pathName: 'luna', title: { it: 'Luna' } }] as Serie[],
		favoriteCharacters: [{ _id: 'c1', name: 'Ada' }]
	};
	// The answer to PUT repeats the favourites as plain strings, and JSON leaves out the undefined
	// overview. The store must therefore take both from the record merged before sending.
	send.mockImplementation(async (_, { method, body }) =>
		Response.json(
			method === 'PUT'
				? { ...JSON.parse(body as string), overview: undefined }
				: { ...anna, overview }
		)
	);
	await saveProfile(favorites);
	expect(get(user)).toMatchObject({ ...favorites, overview });
});

test('doesn’t save the profile if loading the current one fails', async () => {
	send.mockResolvedValueOnce(Response.json({ message: 'DOWN' }, { status: 500 }));
	expect(await saveProfile({ bio: 'Ciao' })).toMatchObject({ data: 'DOWN', error: true });
	// The single call is the failed load; a second one would be the PUT.
	expect(send).toHaveBeenCalledOnce();
});

test('encodes path segments, and treats status 204 as an empty list', async () => {
	send.mockResolvedValueOnce(new Response(null, { status: 204 }));
	const answer = await getUserLibrary({ username: 'a/../b?c#d', format: 'digital' });
	expect(answer.data).toEqual({ page: [], totalItems: 0 });
	// With its slashes encoded, the name stays one path segment, and its question mark and hash
	// can't start a query or fragment. The limit is the default of 24.
	expect(send.mock.lastCall![0]).toMatch(
		/\/users\/a%2F..%2Fb%3Fc%23d\/library\/digital\?limit=24$/
	);
});

test('skips malformed entries, and fails for a malformed response', async () => {
	vi.spyOn(console, 'error').mockImplementation(() => {});
	for (const unknown of [{ page: 'nothing', totalItems: 1 }, null]) {
		send.mockResolvedValueOnce(Response.json(unknown));
		const answer = await getUserLibrary({ username: 'anna', format: 'all' });
		expect(answer).toMatchObject({ error: true });
	}
	const luna = { pathName: 'luna' };
	// The entry with a string as genres and the null entry are dropped without failing the page.
	send.mockResolvedValueOnce(Response.json({ page: [{ genres: 'x' }, null, luna], totalItems: 3 }));
	expect(await getUserLibrary({ username: 'anna', format: 'all' })).toMatchObject({
		data: { page: [luna] }
	});
});

test('ignores outdated wallet responses', async () => {
	const coins = { balance: 5, bonusCoins: 1, total: 6 };
	send.mockImplementation(async () => Response.json(coins));
	logged.set('anna');
	const before = Promise.withResolvers<Response>();
	// The first refresh gets this pending answer, and the second gets the coins at once. When the
	// first answer arrives, its call is no longer the latest for the store, so the total of 99 is
	// discarded.
	send.mockReturnValueOnce(before.promise);
	const slow = refreshWallet();
	await refreshWallet();
	before.resolve(Response.json({ total: 99 }));
	await slow;
	expect(get(wallet)).toEqual(coins);
});

test('earlier callers wait for the latest wallet response', async () => {
	logged.set('anna');
	const last = Promise.withResolvers<Response>();
	send.mockResolvedValueOnce(Response.json({ total: 1 })).mockReturnValueOnce(last.promise);
	const first = refreshWallet();
	void refreshWallet();
	// The timer lets the first answer be handled while the second is pending. The first caller
	// then receives the second call's promise, so its result comes after the total of 2 is stored.
	setTimeout(() => last.resolve(Response.json({ total: 2 })));
	expect(await first).toBe(true);
	expect(get(wallet).total).toBe(2);
});
