import { flushSync } from 'svelte';
import { beforeEach, expect, test, vi } from 'vitest';
import { logged, user } from '../stores.ts';

const BLANK = { text: '', pictures: [] as string[] };
let id = '';
let starts = 0;
let { openDraft, nextDraft } = await import('./drafts.svelte.ts');

beforeEach(() => {
	id = crypto.randomUUID();
	user.set({});
});

async function write(text: string) {
	const draft = openDraft(id, BLANK);
	await draft.ready;
	draft.fields.text = text;
	flushSync();
	return draft;
}

/** Simulates a reload, optionally with another user. */
async function startAgain(username?: string) {
	await new Promise((resolve) => setTimeout(resolve, 400));
	({ openDraft, nextDraft } = await import(
		/* @vite-ignore */ `./drafts.svelte.ts?start=${++starts}`
	));
	user.set({ username });
	const draft = openDraft(id, BLANK);
	await draft.ready;
	return draft.fields.text;
}

test.each([
	['a guest’s draft is restored', undefined, undefined, 'Ciao'],
	['a guest’s draft is restored after signing in', undefined, 'lucia', 'Ciao'],
	['a user’s draft is restored', 'lucia', 'lucia', 'Ciao'],
	['a user’s draft is hidden from another user', 'lucia', 'teo', ''],
	['a user’s draft is hidden from a guest', 'lucia', undefined, '']
])('after a reload, %s', async (_, writer, reader, expected) => {
	user.set({ username: writer });
	await write('Ciao');
	expect(await startAgain(reader)).toBe(expected);
});

test('a form that forgets guests stores their input only after they have signed in', async () => {
	openDraft(id, BLANK, true).fields.text = 'Ciao';
	expect(await startAgain()).toBe('');
	id = crypto.randomUUID();
	openDraft(id, BLANK, true).fields.text = 'Ciao';
	user.set({ username: 'lucia' });
	expect(await startAgain('lucia')).toBe('Ciao');
});

test('deletes a sent draft and keeps later changes', async () => {
	await write('Ciao');
	await startAgain('lucia');
	const draft = await write('Ciao a tutti');
	const deliver = vi.fn(async () => {
		draft.fields.pictures = ['mare.png'];
		return true;
	});
	await draft.send(deliver);
	flushSync();
	expect(deliver.mock.lastCall).toEqual([
		{ text: 'Ciao a tutti', pictures: [] },
		{ text: 'Ciao a tutti' }
	]);
	expect({ ...draft.fields }).toEqual({ text: '', pictures: ['mare.png'] });
	expect(await startAgain('lucia')).toBe('');
});

test('stores the draft of a form that was closed and reopened', async () => {
	const leave = $effect.root(() => void openDraft(id, BLANK));
	await write('Prima');
	leave();
	await write('Prima e dopo');
	expect(await startAgain()).toBe('Prima e dopo');
});

test.each([
	['is sent with the text', 'mare.png', false, ['mare.png']],
	['is discarded with its draft', 'mare.png', true, undefined],
	['can’t be read', '', false, undefined]
])('sending waits for a photo that %s', async (_, photo, isForgotten, sent) => {
	const draft = await write('Ciao');
	const reading = Promise.withResolvers<string>();
	draft.receive(reading.promise, (picture) => {
		if (picture) draft.fields.pictures = [picture];
		return picture !== '';
	});
	const deliver = vi.fn(async (_: typeof BLANK) => true);
	const delivery = draft.send(deliver);
	draft.fields.text += ', e poi';
	// The draft must still be sending after the form was closed and opened again.
	expect(nextDraft(id, BLANK).sending).toBe(true);
	if (isForgotten) draft.discard();
	reading.resolve(photo);
	await delivery;
	expect(deliver.mock.lastCall?.[0]).toEqual(sent && { text: 'Ciao', pictures: sent });
	expect([draft.sending, draft.reading]).toEqual([false, false]);
});

test('starts a new draft while one is being sent, and restores it on failure', async () => {
	const first = Promise.withResolvers<boolean | undefined>();
	const delivery = (await write('Prima')).send(() => first.promise);
	const form = nextDraft(id, BLANK);
	expect([form.fields.text, form.sending]).toEqual(['', false]);
	form.fields.text = 'Seconda';

	first.resolve(undefined);
	await delivery;
	expect(form.fields.text).toBe('Seconda');
	await form.send(async () => true);
	expect(openDraft(id, BLANK).fields.text).toBe('Prima');
});

test('keeps text added during a request', async () => {
	const answer = Promise.withResolvers<boolean>();
	const draft = await write('Ciao');
	const restOf = (sent: typeof BLANK, now: typeof BLANK) => ({
		text: now.text.slice(sent.text.length)
	});
	const delivery = draft.send(() => answer.promise, restOf);
	draft.fields.text = 'Ciao a tutti';
	const form = openDraft(id, BLANK);
	expect([form.fields.text, form.sending]).toEqual(['Ciao a tutti', true]);
	answer.resolve(true);
	await delivery;
	expect(form.fields.text).toBe(' a tutti');
});

test('sending in one browser tab keeps the draft of another', async () => {
	const { openDraft: inAnother } = await import(
		/* @vite-ignore */ `./drafts.svelte.ts?start=${++starts}`
	);
	const other = inAnother(id, BLANK);
	await other.ready;
	await write('Una lunga risposta');
	other.fields.text = 'Ciao';
	await other.send(async () => true);
	expect(await startAgain()).toBe('Una lunga risposta');
});

test('a draft that is being sent survives a restart', async () => {
	user.set({ username: 'lucia' });
	void (await write('Ciao')).send(() => new Promise(() => {}));
	openDraft(id, BLANK);
	flushSync();
	expect(await startAgain('lucia')).toBe('Ciao');
});

test('shows the current record with unsent changes that don’t conflict', async () => {
	let record = $state.raw({ title: 'Prima', text: 'Uno' });
	const draft = openDraft(id, () => record);
	draft.fields.title = 'Dopo';
	record = { title: 'Altrove', text: 'Due' };
	expect([{ ...draft.fields }, draft.empty]).toEqual([{ title: 'Dopo', text: 'Due' }, false]);
	openDraft(id, () => record).fields.text = 'Due, e tre';
	expect({ ...draft.fields }).toEqual({ title: 'Altrove', text: 'Due, e tre' });
	record = { title: 'Altrove', text: 'Due, e tre' };
	expect(draft.empty).toBe(true);
});

test('changes are merged into the current version of their record, and stay unsent without it', async () => {
	logged.set('token');
	const draft = openDraft(id, { title: 'Prima', text: 'Uno' });
	draft.fields.title = 'Dopo';
	const save = vi.fn(async () => true);
	await draft.sendChanges(async () => ({ data: '', error: true, statusCode: 500 }), save);
	expect([save.mock.calls, draft.fields.title]).toEqual([[], 'Dopo']);
	const data = { title: 'Prima', text: 'Scritto altrove' };
	await draft.sendChanges(async () => ({ data, error: false, statusCode: 200 }), save);
	expect(save.mock.calls).toEqual([[{ title: 'Dopo', text: 'Scritto altrove' }]]);
});

test('keeps further changes if the response to the first was lost', async () => {
	let record = { text: 'Uno', pictures: [] as string[] };
	const draft = openDraft(id, () => record);
	await draft.ready;
	draft.fields.text = 'Due';
	await draft.send(async () => undefined);
	draft.fields.text = 'Due, e tre';
	// The service may normalise the text.
	record = { ...record, text: 'Due\n' };
	expect(openDraft(id, () => record).fields.text).toBe('Due, e tre');
	draft.fields.text = 'Due, tre e quattro';
	record = { ...record, text: 'Altrove' };
	expect(openDraft(id, () => record).fields.text).toBe('Altrove');
});

test('keeps only formatted text if another device has changed the same fields', async () => {
	let record = { title: 'Prima', message: { html: '', text: '' } };
	const draft = openDraft(id, () => record);
	await draft.ready;
	const message = { html: '<p>Una lunga recensione</p>', text: 'Una lunga recensione' };
	Object.assign(draft.fields, { title: 'Dopo', message });
	record = { title: 'Altrove', message: { html: '<p>Breve</p>', text: 'Breve' } };
	expect({ ...openDraft(id, () => record).fields }).toEqual({ title: 'Altrove', message });
	record = { title: 'Altrove', message };
	expect(openDraft(id, () => record).empty).toBe(true);
});

test.each([
	['is saved', true, 'Altrove'],
	['fails', undefined, 'Dopo']
])('an edit stays pending after reopening the form until it %s', async (_, answer, title) => {
	let record = $state.raw({ title: 'Prima', text: 'Uno' });
	const first = Promise.withResolvers<boolean | undefined>();
	const deliver = vi.fn(() => first.promise);
	const draft = openDraft(id, () => record);
	draft.fields.title = 'Dopo';
	const delivery = draft.send(deliver);

	const form = openDraft(id, () => record);
	expect([{ ...form.fields }, form.sending]).toEqual([{ title: 'Dopo', text: 'Uno' }, true]);
	first.resolve(answer);
	await delivery;
	expect(deliver).toHaveBeenCalledWith({ title: 'Dopo', text: 'Uno' }, { title: 'Dopo' });
	record = { title: answer ? 'Altrove' : 'Prima', text: 'Due' };
	expect([{ ...form.fields }, form.sending]).toEqual([{ title, text: 'Due' }, false]);
});

test('restores the user’s draft after a guest’s one', async () => {
	user.set({ username: 'lucia' });
	await write('Ciao');
	expect(await startAgain()).toBe('');
	user.set({ username: 'lucia' });
	await expect.poll(() => openDraft(id, BLANK).fields.text).toBe('Ciao');

	expect(await startAgain()).toBe('');
	await write('Da ospite');
	user.set({ username: 'lucia' });
	expect(await startAgain('lucia')).toBe('Da ospite');
	await openDraft(id, BLANK).send(async () => true);
	expect(openDraft(id, BLANK).fields.text).toBe('Ciao');
	expect(await startAgain()).toBe('');
});
