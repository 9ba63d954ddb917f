import { afterAll, expect, test } from 'vitest';
import { buildService } from '../app.ts';
import { now, setClock } from '../clock.ts';

const main = '/main/v1';
const service = buildService({ tokens: { 'nuovo@example.com': 'newcomer' } });
afterAll(async () => {
	setClock();
	await service.close();
});

async function post(path: string, payload: object = {}, token = 'newcomer') {
	const headers = { authorization: `Bearer ${token}` };
	const answer = await service.inject({ method: 'POST', url: main + path, payload, headers });
	return { status: answer.statusCode, data: answer.body ? answer.json() : undefined };
}

const message = { email: 'io@example.com', title: 'Aiuto', text: 'Non trovo il volume 3.' };

test.each([
	['anybody may write', 200, 'be_bug', message],
	['without an address nobody could answer', 400, 'be_bug', { ...message, email: 'io' }],
	['an empty text says nothing', 400, 'be_feedback', { ...message, text: ' ' }],
	['there are four kinds', 400, 'be_nice', message]
])('%s: %i', async (_, status, kind, content) => {
	expect((await post('/tickets/create', { kind, message: content }, '')).status).toBe(status);
});

test('a conversation is read by its owner, who gets an answer after a while', async () => {
	const { data: created } = await post('/tickets/create', { kind: 'be_bug', message });
	const talk = async () => (await post('/tickets')).data.page[0].messages;
	expect(await talk()).toHaveLength(1);
	expect((await post('/tickets', {}, '')).status).toBe(204);

	setClock(new Date(now().getTime() + 60_000));
	expect((await talk()).at(-1).entityKind).toBe('support');
	const files = { one: 'https://files.example/foto.webp' };
	await post(`/tickets/${created._id}/messages`, { message: { text: '', files } });
	expect((await talk()).at(-1)).toMatchObject({ entityKind: 'user', files });
});
