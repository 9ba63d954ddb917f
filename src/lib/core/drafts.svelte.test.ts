import { flushSync } from 'svelte';
import { beforeEach, expect, test } from 'vitest';
import { forgetUser } from './belongings.ts';
import { user } from './stores.ts';
import { draftOf } from './drafts.svelte.ts';

const BLANK = { text: '', pictures: [] as string[] };
let id = '';

beforeEach(() => {
	id = crypto.randomUUID();
	user.set({});
});

async function write(text: string) {
	const draft = draftOf(id, BLANK);
	await draft.ready;
	draft.fields.text = text;
	flushSync();
	return draft;
}

/** As a reload does, or another user's turn. */
async function startAgain(username?: string) {
	await new Promise((resolve) => setTimeout(resolve, 400));
	await forgetUser();
	user.set({ username });
	const draft = draftOf(id, BLANK);
	await draft.ready;
	return draft.fields.text;
}

test.each([
	['a guest', undefined, undefined, 'Ciao'],
	['a guest who signs in', undefined, 'lucia', 'Ciao'],
	['a user', 'lucia', 'lucia', 'Ciao'],
	['another user', 'lucia', 'teo', ''],
	['a guest after a user', 'lucia', undefined, '']
])('%s finds the right text', async (_, writer, reader, expected) => {
	user.set({ username: writer });
	await write('Ciao');
	expect(await startAgain(reader)).toBe(expected);
});

test('what was sent is gone, also what its writer left as a guest', async () => {
	await write('Ciao');
	await startAgain('lucia');
	const draft = await write('Ciao a tutti');
	draft.forget();
	flushSync();
	expect(draft.empty).toBe(true);
	expect(await startAgain('lucia')).toBe('');
});

test('a user who signs in finds their text where a guest has written none', async () => {
	user.set({ username: 'lucia' });
	await write('Ciao');
	expect(await startAgain()).toBe('');
	user.set({ username: 'lucia' });
	await expect.poll(() => draftOf(id, BLANK).fields.text).toBe('Ciao');
});
