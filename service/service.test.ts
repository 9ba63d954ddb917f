import { gunzipSync, unzipSync } from 'fflate';
import type { FastifyInstance } from 'fastify';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { buildService } from './app.ts';
import { setClock } from './clock.ts';

const main = '/main/v1';
const tokens = { 'lettore@example.com': 'reader', 'nuovo@example.com': 'new' };

let app: FastifyInstance;

beforeEach(() => {
	app = buildService({ publicUrl: 'http://service.test', tokens });
});

afterEach(async () => {
	setClock();
	await app.close();
});

interface Call {
	body?: object;
	token?: string;
	headers?: Record<string, string>;
}

async function call(line: string, { body, token, headers }: Call = {}) {
	const [method, url] = line.split(' ') as ['GET', string];
	const authorization = token ? { authorization: `Bearer ${token}` } : {};
	const options = { method, url, payload: body, headers: { ...authorization, ...headers } };
	const response = await app.inject(options);
	const json = response.headers['content-type']?.toString().includes('json');
	return { status: response.statusCode, data: json ? response.json() : undefined, response };
}

test('pages a list by cursor without missing or repeated entries', async () => {
	const seen: string[] = [];
	let cursor = '';
	let total = 0;
	for (;;) {
		const { status, data } = await call(`POST ${main}/series/search/advanced?limit=70${cursor}`);
		if (status === 204) break;
		total = data.totalItems;
		seen.push(...data.page.map((serie: { pathName: string }) => serie.pathName));
		const last = data.page.at(-1);
		const title = encodeURIComponent(last.title.it);
		cursor = `&lastItemId=${last._id}&lastItemSortField=${title}`;
	}
	expect(total).toBeGreaterThan(250);
	expect(new Set(seen).size).toBe(total);
	expect(seen).toHaveLength(total);
});

test('finds the next page even if the cursor’s entry has left the list', async () => {
	const path = `POST ${main}/users/lettore/library/paper`;
	const whole = (await call(path, { token: 'reader' })).data.page;
	const { _id, title, pathName } = whole[1];
	app.state.library = app.state.library.filter((record) => record.pathName !== pathName);
	const cursor = `lastItemId=${_id}&lastItemSortField=${encodeURIComponent(title.it)}`;
	const next = await call(`${path}?${cursor}`, { token: 'reader' });
	expect(next.data.page[0]._id).toBe(whole[2]._id);
});

test('signs in only with the right password, and signs out', async () => {
	const login = (password: string, token?: string) =>
		call(`POST ${main}/authentications/login`, {
			token,
			body: { email: 'nuovo@example.com', password }
		});
	expect(await login('Fumetti124')).toMatchObject({
		status: 401,
		data: { message: 'AUTH_ERROR.EMAIL_OR_PASSWORD_INCORRECT' }
	});
	const { jwt: token, user } = (await login('Fumetti123')).data;
	expect(user.username).toBe('nuovo');
	expect((await call(`GET ${main}/users`, { token })).status).toBe(200);
	await call(`DELETE ${main}/authentications/sessions/logout`, { token });
	expect((await call(`GET ${main}/users`, { token })).status).toBe(401);
	expect((await login('Fumetti123', token)).status).toBe(401);
});

test('requires the e-mailed code before a new account can sign in', async () => {
	const email = 'fresca@example.com';
	const account = { email, password: 'Fumetti123', username: 'appena_arrivata' };
	const send = (path: string, body: object) =>
		call(`POST ${main}/authentications/${path}`, { body });
	expect((await send('register', account)).status).toBe(200);
	expect((await send('register', account)).data.message).toBe('AUTH_ERROR.EMAIL_ALREADY_IN_USE');
	expect((await send('login', account)).data.message).toBe('AUTH_ERROR.EMAIL_NOT_VERIFIED');
	expect((await send('confirmEmail', { email, code: '000000' })).status).toBe(403);
	expect((await send('confirmEmail', { email, code: '123456' })).data.welcome).toBe(false);
	expect((await send('login', account)).status).toBe(200);
});

test('keeps a series in the library until its last format is removed', async () => {
	const token = 'new';
	const body = { seriesPath: 'nonna-dinamite', format: 'digital' };
	const library = () => call(`POST ${main}/users/nuovo/library/digital`, { token });
	expect((await library()).status).toBe(204);
	await call(`POST ${main}/users/library/add/v2`, { token, body });
	const { page } = (await library()).data;
	expect(page).toHaveLength(1);
	expect(page[0].userData).toMatchObject({ status: 'planToRead', format: ['digital'] });
	expect((await call(`POST ${main}/users/library/remove`, { token, body })).status).toBe(204);
	expect((await library()).status).toBe(204);
});

const chapter = (serie: string, volume: number, number: number) =>
	`GET ${main}/series/${serie}/volume/${volume}/chapter/${number}`;

test.each([
	['bought', 'la-panetteria-in-fondo-al-mare', 1, 2, 200, false],
	['partly free', 'il-robot-che-temeva-i-temporali', 1, 1, 200, true],
	['for sale', 'la-panetteria-in-fondo-al-mare', 5, 0, 403, false],
	['open to pre-orders', 'la-panetteria-in-fondo-al-mare', 7, 0, 409, false],
	['not published', 'capitan-ritardo', 6, 0, 409, false]
])(
	'responds with the right access to a chapter that is %s',
	async (_, path, volume, wanted, ...result) => {
		const [status, isPreview] = result;
		const serie = app.state.series.find(({ pathName }) => pathName === path)!;
		const { chapters } = serie.volumes.find(({ number }) => number === volume)!;
		const { number, pages } = chapters.find((one) => one.number === wanted) ?? chapters[0]!;
		const token = isPreview ? 'new' : 'reader';
		const { status: sent, data } = await call(chapter(path, volume, number), { token });
		expect(sent).toBe(status);
		expect(data.readerToken).toBeTruthy();
		if (status === 200) expect(data.pages.length < pages).toBe(isPreview);
	}
);

test('lets one device read at a time, until another one takes over the session', async () => {
	const path = chapter('capitan-ritardo', 1, 1);
	const from = (device: string) =>
		call(path, { token: 'reader', headers: { 'x-reader-token': device } });
	const phone = (await call(path, { token: 'reader' })).data.readerToken;
	expect((await from(phone)).status).toBe(200);
	expect((await from('tablet')).status).toBe(401);
	const { newSession } = (await call(`PUT ${main}/reset/reader`, { token: 'reader' })).data;
	expect((await from(newSession)).status).toBe(200);
	expect((await from(phone)).status).toBe(401);
});

test('sends a page as a ZIP file with its slices and its geometry', async () => {
	const { data } = await call(chapter('cuore-a-bassa-batteria', 1, 1), { token: 'reader' });
	const { response } = await call(`GET ${data.pages[0].replace('http://service.test', '')}`);
	const entries = Object.entries(unzipSync(new Uint8Array(response.rawPayload)));
	expect(entries.map(([name]) => name)).toEqual(['slice-00.webp', 'geometry.json']);
	expect(JSON.parse(new TextDecoder().decode(entries[1]![1])).width).toBeGreaterThan(0);
});

test('lists all series in the index files, with absolute cover URLs', async () => {
	const names: string[] = (await call('GET /hashtable-1.1.5.json')).data;
	const rows: unknown[] = [];
	for (const name of names) {
		const { response } = await call(`GET /${name}.json.gz`);
		const text = new TextDecoder().decode(gunzipSync(new Uint8Array(response.rawPayload)));
		rows.push(...JSON.parse(text));
	}
	expect(rows).toHaveLength(app.state.series.length * 36);
	expect(rows[4]).toMatch(/^http:\/\/service\.test\/images\/covers\//);
});

test('lets tests change responses, the clock and the state', async () => {
	const status = `GET ${main}/app/status?version=1&platform=web`;
	const rule = { path: '/app/*?version', status: 418, body: 'TEST_ERROR.TEAPOT' };
	await call('POST /_test/answers', { body: rule });
	expect(await call(status)).toMatchObject({ status: 418, data: { message: 'TEST_ERROR.TEAPOT' } });
	expect((await call(status)).data).toEqual({ status: 'CURRENT_VERSION' });
	expect((await call('GET /_test/requests?path=/app/')).data).toHaveLength(2);

	const search = `GET ${main}/series/search`;
	const patch = { 'page.1': null, 'page.2.genres': null };
	const change = { path: '/series/search', patch, grow: { page: 100 } };
	await call('POST /_test/answers', { body: change });
	const { page } = (await call(search)).data;
	expect([page[1], page[2].genres]).toEqual([null, null]);
	expect(new Set(page.map((serie: { pathName: string }) => serie?.pathName)).size).toBe(100);
	expect((await call(search)).data.page[2].genres).toEqual(expect.any(Array));

	const preorder = app.state.series[0]!.volumes.find((volume) => volume.preorder)!;
	const path = chapter(
		app.state.series[0]!.pathName,
		preorder.number,
		preorder.chapters[0]!.number
	);
	expect((await call(path)).status).toBe(409);
	await call('POST /_test/clock', { body: { time: preorder.releaseDate } });
	expect((await call(path)).status).toBe(403);

	app.state.series.length = 0;
	await call('POST /_test/reset');
	expect((await call(path)).status).toBe(409);
	expect((await call(`GET ${main}/users`, { token: 'reader' })).status).toBe(200);
});

test('responds to an unknown path with the message that the app expects', async () => {
	const { status, data } = await call(`GET ${main}/series/x/popup/v4`);
	expect([status, data.message]).toEqual([404, `Route GET:${main}/series/x/popup/v4 not found`]);
});
