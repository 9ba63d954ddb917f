import { get } from 'svelte/store';
import { beforeEach, expect, test, vi } from 'vitest';
import type { User } from '../records.ts';
import { logged, user, wallet } from '../stores.ts';
import { refreshWallet } from './shop.ts';
import { getUserLibrary, saveProfile } from './users.ts';

vi.mock('../preferences.ts', () => ({ savePreference: vi.fn(), USER_KEY: 'user' }));
const send = vi.fn<(url: string, init: RequestInit) => Promise<Response>>();
vi.stubGlobal('fetch', send);
const sentBody = () => JSON.parse(send.mock.lastCall![1].body as string);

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

test('two changes of the profile at once keep each other and all else but how the user pays', async () => {
	logged.set('anna');
	const billing = { billing_info: { card: '1234' }, subBillingInfo: { card: '1234' } };
	let stored: object = anna;
	send.mockImplementation(async (_, { method, body }) => {
		const { favoriteCharacters: _favorites, ...sent } =
			method === 'PUT' ? JSON.parse(body as string) : {};
		stored = { ...stored, ...sent };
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

test('a change of the profile is not sent while the present one cannot be read', async () => {
	send.mockResolvedValueOnce(Response.json({ message: 'DOWN' }, { status: 500 }));
	expect(await saveProfile({ bio: 'Ciao' })).toMatchObject({ data: 'DOWN', error: true });
	expect(send).toHaveBeenCalledOnce();
});

test('a name cannot lead a call elsewhere, and no content is an empty list', async () => {
	send.mockResolvedValueOnce(new Response(null, { status: 204 }));
	const answer = await getUserLibrary({ username: 'a/../b?c#d', format: 'digital' });
	expect(answer.data).toEqual({ page: [], totalItems: 0 });
	expect(send.mock.lastCall![0]).toMatch(
		/\/users\/a%2F..%2Fb%3Fc%23d\/library\/digital\?limit=24$/
	);
});

test('an entry in no known form costs itself, a whole answer is a failure', async () => {
	vi.spyOn(console, 'error').mockImplementation(() => {});
	for (const unknown of [{ page: 'nothing', totalItems: 1 }, null]) {
		send.mockResolvedValueOnce(Response.json(unknown));
		const answer = await getUserLibrary({ username: 'anna', format: 'all' });
		expect(answer).toMatchObject({ error: true });
	}
	const luna = { pathName: 'luna' };
	send.mockResolvedValueOnce(Response.json({ page: [{ genres: 'x' }, null, luna], totalItems: 3 }));
	expect(await getUserLibrary({ username: 'anna', format: 'all' })).toMatchObject({
		data: { page: [luna] }
	});
});

test('coins that arrive too late are not shown', async () => {
	const coins = { balance: 5, bonusCoins: 1, total: 6 };
	send.mockImplementation(async () => Response.json(coins));
	logged.set('anna');
	const before = Promise.withResolvers<Response>();
	send.mockReturnValueOnce(before.promise);
	const slow = refreshWallet();
	await refreshWallet();
	before.resolve(Response.json({ total: 99 }));
	await slow;
	expect(get(wallet)).toEqual(coins);
});

test('whoever has asked for the coins first waits for the last answer too', async () => {
	logged.set('anna');
	const last = Promise.withResolvers<Response>();
	send.mockResolvedValueOnce(Response.json({ total: 1 })).mockReturnValueOnce(last.promise);
	const first = refreshWallet();
	void refreshWallet();
	setTimeout(() => last.resolve(Response.json({ total: 2 })));
	expect(await first).toBe(true);
	expect(get(wallet).total).toBe(2);
});
