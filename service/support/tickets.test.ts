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
	const response = await service.inject({ method: 'POST', url: main + path, payload, headers });
	return { status: response.statusCode, data: response.body ? response.json() : undefined };
}

const message = { email: 'io@example.com', title: 'Aiuto', text: 'Non trovo il volume 3.' };

test.each([
	['accepts a ticket from a guest', 200, 'be_bug', message],
	['requires an e-mail address', 400, 'be_bug', { ...message, email: 'io' }],
	['requires a text', 400, 'be_feedback', { ...message, text: ' ' }],
	['rejects an unknown kind of ticket', 400, 'be_nice', message]
])('%s: %i', async (_, status, kind, content) => {
	expect((await post('/tickets/create', { kind, message: content }, '')).status).toBe(status);
});

test('shows a ticket only to its owner, and replies after a while', async () => {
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
