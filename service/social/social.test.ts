import type { InjectOptions } from 'fastify';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { buildService } from '../app.ts';
import type { Serie, Volume } from '../catalogue/model.ts';
import { setClock } from '../clock.ts';
import { createState } from '../seed/index.ts';
import { cleanHtml } from './html.ts';

const social = '/social/v1';
let service: ReturnType<typeof buildService>;

beforeAll(() => {
	service = buildService({
		tokens: { 'lettore@example.com': 'reader', 'balena_azzurra@example.com': 'friend' }
	});
});
afterAll(() => service.close());

async function call(
	method: InjectOptions['method'],
	url: string,
	payload?: object,
	token = 'reader'
) {
	const headers = { authorization: `Bearer ${token}` };
	const response = await service.inject({ method, url, payload, headers });
	return { status: response.statusCode, data: response.body ? response.json() : undefined };
}

test('keeps one reaction per user, which they can change or remove', async () => {
	const { data: review } = await call('POST', `${social}/reviews`, {
		pathName: 'lettere-a-una-balena',
		vote: 9,
		title: 'Da leggere al mare',
		text: '<p>Con le cuffie.</p>'
	});
	const path = `${social}/reactions/reviews/${review._id}`;
	const read = async () =>
		(await call('GET', `/main/v1/reviews/${review._id}`, undefined, 'friend')).data;
	await call('PATCH', path, { value: 'like' }, 'friend');
	await call('PATCH', path, { value: 'like' }, 'friend');
	expect(await read()).toMatchObject({ reactions: { like: 1, total: 1 }, userReaction: 'like' });
	await call('PATCH', path, { value: 'funny' }, 'friend');
	expect((await read()).reactions).toEqual({ funny: 1, total: 1 });
	await call('DELETE', path, undefined, 'friend');
	expect((await read()).reactions).toEqual({ total: 0 });

	expect(
		(await call('DELETE', `${social}/reviews/${review._id}`, undefined, 'friend')).status
	).toBe(403);
	const { data: voted } = await call('POST', `${social}/reviews`, {
		pathName: 'lettere-a-una-balena',
		vote: 7
	});
	expect(voted).toMatchObject({ _id: review._id, vote: 7, text: '' });
});

test('pages reviews without missing or repeated entries', async () => {
	const sort = { field: 'reactions', direction: 'desc' };
	const seen: string[] = [];
	let cursor = '';
	for (;;) {
		const { data } = await call('POST', `${social}/reviews/all?limit=7${cursor}`, { sort });
		if (!data) break;
		seen.push(...data.page.map(({ _id }: { _id: string }) => _id));
		const last = data.page.at(-1);
		cursor = `&lastItemId=${last._id}&lastItemSortField=${last.reactions.total}`;
	}
	const written = service.state.reviews.filter(({ text }) => text);
	expect(new Set(seen).size).toBe(seen.length);
	expect(seen).toHaveLength(written.length);
});

test.each([
	['<p>ciao <b>a tutti</b></p>', '<p>ciao <b>a tutti</b></p>'],
	['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
	['<p onclick="x()" class="a">1 < 2</p>', '<p class="a">1 &lt; 2</p>'],
	['<a href="javascript:x()">qui</a>', '<a>qui</a>'],
	['<scr<b>ipt>x</scr</b>ipt>', '&lt;scr<b>ipt&gt;x&lt;/scr</b>ipt&gt;']
])('removes markup that could run scripts: %s', (typed, stored) => {
	expect(cleanHtml(typed)).toBe(stored);
});

test('stores an image only under its signed name, and sends it with its type', async () => {
	const { _id } = service.state.users[0]!;
	const filePath = `userImage/${_id}/profileImage`;
	const wish = { mime: 'image/png', fileName: 'io', filePath, downloadable: false };
	const { data: foreign } = await call('POST', '/main/v1/upload', wish, 'friend');
	expect(foreign.status).toBe(403);

	const { data } = await call('POST', '/main/v1/upload', wish);
	const send = (fields: Record<string, string>, bytes: string) => {
		const form = new FormData();
		for (const [name, value] of Object.entries(fields)) form.append(name, value);
		form.append('file', new Blob([Buffer.from(bytes, 'latin1')]), 'io.png');
		return service.inject({ method: 'POST', url: '/uploads/', payload: form });
	};
	const png = '\x89PNG\r\n\x1a\n…';
	expect((await send({ ...data.fields, signature: '0' }, png)).statusCode).toBe(403);
	expect((await send(data.fields, '<script>')).statusCode).toBe(415);
	expect((await send(data.fields, png)).statusCode).toBe(204);
	const stored = await service.inject(new URL(data.url + data.fields.key).pathname);
	expect(stored.headers).toMatchObject({
		'content-type': 'image/png',
		'x-content-type-options': 'nosniff'
	});
});

test('links each notification about a post or reply to one by the named user', () => {
	const { notifications, threads, users } = service.state;
	const told = notifications.filter(({ data }) => data.commentId);
	const writers = told.map(({ data }) => {
		const words = threads.find(({ _id }) => _id === (data.subthreadId ?? data.commentId));
		return users.find(({ _id }) => _id === words?.userId)?.username;
	});
	expect(writers.length).toBeGreaterThan(1);
	expect(told.map(({ title }) => title)).toEqual(writers);
});

const inItaly = (date: string) =>
	new Date(date).toLocaleDateString('it', { timeZone: 'Europe/Rome' });

test.each([
	['in the afternoon', '2026-06-15T15:00:00Z'],
	['late on the evening before daylight saving time starts', '2026-03-28T22:30:00Z']
])('the calendar shows the release dates of the series: %s', (_, time) => {
	setClock(new Date(time));
	const { series, calendar } = createState();
	setClock();
	const { pathName, volumes } = series.find(({ show }) => show)!;
	const days = volumes.flatMap(({ number, releaseDate }) => {
		const release = calendar.find((event) => {
			const { series, volume } = event as { series: Serie[]; volume: Volume[] };
			return series[0]?.pathName === pathName && volume[0]?.number === number;
		});
		return release ? [[inItaly(release.dates[0]!.startDate), inItaly(releaseDate!)]] : [];
	});
	expect(days).not.toHaveLength(0);
	for (const [inCalendar, inSeries] of days) expect(inCalendar).toBe(inSeries);
});
