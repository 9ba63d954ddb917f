import type { InjectOptions } from 'fastify';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { buildService } from '../app.ts';
import { now, setClock } from '../clock.ts';

const main = '/main/v1';
let service: ReturnType<typeof buildService>;

beforeEach(() => {
	service = buildService({
		tokens: { 'lettore@example.com': 'reader', 'nuovo@example.com': 'newcomer' }
	});
});
afterEach(async () => {
	setClock();
	await service.close();
});

async function call(
	method: InjectOptions['method'],
	url: string,
	payload?: object,
	token = 'reader'
) {
	const response = await service.inject({
		method,
		url: url.startsWith('/') ? url : new URL(url).pathname,
		payload,
		headers: { authorization: `Bearer ${token}`, referer: 'http://app.example/cart' }
	});
	const isJson = String(response.headers['content-type']).includes('json');
	return { status: response.statusCode, data: isJson ? response.json() : response.body };
}

const total = async (token?: string) =>
	(await call('GET', `${main}/wallets`, undefined, token)).data.total;

function volumeIds(pathName: string, ...numbers: number[]): string[] {
	const serie = service.state.series.find((one) => one.pathName === pathName)!;
	return serie.volumes.filter(({ number }) => numbers.includes(number)).map(({ _id }) => _id);
}

const owned = async (pathName: string) => {
	const { data } = await call('GET', `${main}/users/lettore/library/series/${pathName}`);
	return data.purchased.map(({ volume }: { volume: number }) => volume);
};

test('charges a purchase once and unlocks the volume; a refund reverses both', async () => {
	const before = await total();
	const order = { volumeIds: volumeIds('nonna-dinamite', 2), coupon: '' };
	const { data } = await call('POST', `${main}/payments/buy/volumes`, order);
	expect(await total()).toBe(before - 239);
	expect(await owned('nonna-dinamite')).toEqual([1, 2]);
	expect((await call('GET', `${main}/carts/volumes/number`)).data).toEqual({ volumes: 2 });

	const again = await call('POST', `${main}/payments/buy/volumes`, order);
	expect(again.data).toMatchObject({
		message: 'BUY_VOLUME_ERROR.VOLUMES_ALREADY_BOUGHT',
		volumeIdsAlreadyBought: order.volumeIds
	});
	expect(await total()).toBe(before - 239);

	const refund = `${main}/payments/transaction/${data.tx}/refund/volumes`;
	const reason = { reason: 'error', comment: 'Volume sbagliato' };
	expect((await call('POST', refund, reason, 'newcomer')).status).toBe(404);
	expect((await call('POST', refund, reason)).status).toBe(204);
	expect((await call('POST', refund, reason)).status).toBe(409);
	setClock(new Date(now().getTime() + 5 * 60_000));
	expect(await total()).toBe(before);
	expect(await owned('nonna-dinamite')).toEqual([1]);
	const { data: transaction } = await call('GET', `${main}/payments/transaction/${data.tx}`);
	expect(transaction).toMatchObject({ status: 'refunded', refunded: { status: 'accepted' } });
});

test('changes nothing if the wallet has too few coins for a purchase', async () => {
	const order = { volumeIds: volumeIds('nonna-dinamite', 1) };
	const { data } = await call('POST', `${main}/payments/buy/volumes`, order, 'newcomer');
	expect(data.message).toBe('BUY_VOLUME.LOW_BALANCE');
	const newcomer = service.state.users.find(({ username }) => username === 'nuovo')!;
	expect(service.state.library.filter(({ userId }) => userId === newcomer._id)).toEqual([]);
});

test('never sells chapters that are released together with the original', async () => {
	const series = 'club-di-nuoto-per-fantasmi';
	const order = { volumeIds: volumeIds(series, 9999) };
	expect([
		await call('PUT', `${main}/carts`, { series, volumes: [9999] }),
		await call('PUT', `${main}/users/wishlist/add/${series}`, { digital: [9999] }),
		await call('POST', `${main}/payments/buy/volumes`, order)
	]).toMatchObject([
		{ status: 400, data: { message: 'CART_ERROR.VOLUMES_NOT_PURCHASABLE' } },
		{ status: 400, data: { message: 'WISHLIST_ERROR.VOLUMES_NOT_PURCHASABLE' } },
		{ status: 409, data: { volumeIdsNotPurchasable: order.volumeIds } }
	]);
});

test('adds coins to the wallet only for a paid checkout, and only once', async () => {
	const pack = service.state.packages[1]!;
	const order = { packId: pack._id, gateway: 'stripe' };
	const open = async () =>
		(await call('POST', `${main}/wallets/add/balance`, order, 'newcomer')).data.url;

	const cancelled = await open();
	expect((await call('GET', cancelled)).data).toContain('4,99');
	await call('POST', `${cancelled}/cancel`);
	await call('POST', `${cancelled}/pay`);
	expect(await total('newcomer')).toBe(0);

	// This user was invited with a friend's referral code, which gives both a bonus once.
	const newcomer = service.state.users.find(({ username }) => username === 'nuovo')!;
	const account = service.state.accounts.find(({ userId }) => userId === newcomer._id)!;
	account.friendReferral = 'LETTORE24';
	const friendHad = await total();
	const paid = await open();
	await call('POST', `${paid}/pay`);
	await call('POST', `${paid}/pay`);
	expect(await total('newcomer')).toBe(pack.amount + 100);
	expect((await call('GET', paid)).data).toContain('href="http://app.example/cart"');
	await call('POST', `${await open()}/pay`);
	expect(await total('newcomer')).toBe(2 * pack.amount + 100);
	expect(await total()).toBe(friendHad + 100);
});

test('removes volumes from the cart that were bought as a gift', async () => {
	const marta = service.state.users.find(({ username }) => username === 'marta_vignette')!;
	const order = { to: marta._id, volumeIds: volumeIds('nonna-dinamite', 2, 3) };
	expect((await call('POST', `${main}/payments/buy/volumes`, order)).status).toBe(200);
	expect((await call('GET', `${main}/carts/volumes/number`)).data).toEqual({ volumes: 1 });
	expect(await owned('nonna-dinamite')).toEqual([1]);
});

test('adds coins every month to a collector’s plan that is paid yearly', async () => {
	const plan = service.state.plans.find(
		({ type, renewalPeriod }) => type === 'collectionist' && renewalPeriod === 'year'
	)!;
	const order = { planId: plan._id, gateway: 'stripe' };
	const { data } = await call('POST', `${main}/subscription/buy`, order, 'newcomer');
	await call('POST', `${data.url}/pay`);
	const start = now().getTime();
	const totals = [];
	for (const days of [0, 20, 32, 364, 367]) {
		setClock(new Date(start + days * 24 * 60 * 60_000));
		totals.push(await total('newcomer'));
	}
	expect(totals).toEqual([1, 1, 2, 12, 13].map((months) => months * 2000));
});

test('activates a paid subscription after the number of requests set by a test', async () => {
	const plan = service.state.plans[0]!;
	await call('POST', '/_test/payments', { delay: 2 });
	const order = { planId: plan._id, gateway: 'paypal' };
	const { data } = await call('POST', `${main}/subscription/buy`, order);
	await call('POST', `${data.url}/pay`);
	const check = async () =>
		(await call('GET', `${main}/subscription/active?names=Vorlan`)).data[0].active;
	expect([await check(), await check(), await check()]).toEqual([false, false, true]);
	const { data: second } = await call('POST', `${main}/subscription/buy`, order);
	expect(second.message).toBe('SUBSCRIPTION_ERROR.SUB_ALREADY_ACTIVE');
});

test('counts requests as progress in the season, and gives each reward once', async () => {
	const { _id } = service.state.season.challenges.find(({ code, duration }) => {
		return code.startsWith('redeemCoupon#') && duration === 'season';
	})!;
	service.state.season.players[0]!.progress = {};
	for (const list of ['comments', 'reviews']) {
		await call('POST', `${main}/users/balena_azzurra/${list}`, {});
	}
	expect(service.state.season.players[0]!.progress, 'after only reading').toEqual({});
	const before = service.state.season.players[0]!.xp;
	await call('POST', `${main}/payments/checkCode`, { code: 'benvenuto20' });
	const { data } = await call('GET', `${main}/season-pass/refresh`);
	expect(data.challenges.find((one: { _id: string }) => one._id === _id).completed).toBe(true);
	expect(data.xp).toBe(before + 250);

	const reward = data.rewards.find(
		(one: { claimed: boolean; premium: boolean }) => !one.claimed && !one.premium
	);
	const claim = () => call('POST', `${main}/season-pass/rewards/${reward._id}/claim`);
	expect([(await claim()).status, (await claim()).status]).toEqual([200, 409]);
});
