import { flushSync } from 'svelte';
import { beforeEach, expect, test, vi } from 'vitest';
import { logged, user } from '../stores.ts';

const BLANK = { text: '', pictures: [] as string[] };
let id = '';
let starts = 0;
let { draftOf, nextDraftOf } = await import('./drafts.svelte.ts');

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

/** As a reload does, and each user's turn. */
async function startAgain(username?: string) {
	await new Promise((resolve) => setTimeout(resolve, 400));
	({ draftOf, nextDraftOf } = await import(
		/* @vite-ignore */ `./drafts.svelte.ts?start=${++starts}`
	));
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

test('what was sent is gone, also what its writer left as a guest; what was written since stays', async () => {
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

test('the device keeps what is written in a form that was left and opened again', async () => {
	const leave = $effect.root(() => void draftOf(id, BLANK));
	await write('Prima');
	leave();
	await write('Prima e dopo');
	expect(await startAgain()).toBe('Prima e dopo');
});

test.each([
	['goes with it', 'mare.png', false, ['mare.png']],
	['is thrown away', 'mare.png', true, undefined],
	['can’t be read', '', false, undefined]
])('a form that is sent waits for its photo, which %s', async (_, photo, isForgotten, sent) => {
	const draft = await write('Ciao');
	const reading = Promise.withResolvers<string>();
	draft.receive(reading.promise, (picture) => {
		if (picture) draft.fields.pictures = [picture];
		return picture !== '';
	});
	const deliver = vi.fn(async (_: typeof BLANK) => true);
	const delivery = draft.send(deliver);
	draft.fields.text += ', e poi';
	// Whoever leaves it and comes back finds it on its way.
	expect(nextDraftOf(id, BLANK).sending).toBe(true);
	if (isForgotten) draft.forget();
	reading.resolve(photo);
	await delivery;
	expect(deliver.mock.lastCall?.[0]).toEqual(sent && { text: 'Ciao', pictures: sent });
	expect([draft.sending, draft.reading]).toEqual([false, false]);
});

test('a form that opens while the last text is on its way begins anew, and gets back what is refused', async () => {
	const first = Promise.withResolvers<boolean | undefined>();
	const delivery = (await write('Prima')).send(() => first.promise);
	const form = nextDraftOf(id, BLANK);
	expect([form.fields.text, form.sending]).toEqual(['', false]);
	form.fields.text = 'Seconda';

	first.resolve(undefined);
	await delivery;
	expect(form.fields.text).toBe('Seconda');
	await form.send(async () => true);
	expect(draftOf(id, BLANK).fields.text).toBe('Prima');
});

test('what is added to a message on its way is there for who leaves it and comes back', async () => {
	const answer = Promise.withResolvers<boolean>();
	const draft = await write('Ciao');
	const restOf = (sent: typeof BLANK, now: typeof BLANK) => ({
		text: now.text.slice(sent.text.length)
	});
	const delivery = draft.send(() => answer.promise, restOf);
	draft.fields.text = 'Ciao a tutti';
	const form = draftOf(id, BLANK);
	expect([form.fields.text, form.sending]).toEqual(['Ciao a tutti', true]);
	answer.resolve(true);
	await delivery;
	expect(form.fields.text).toBe(' a tutti');
});

test('what is sent in one window of the browser costs nothing of what is written in another', async () => {
	const { draftOf: inAnother } = await import(
		/* @vite-ignore */ `./drafts.svelte.ts?start=${++starts}`
	);
	const other = inAnother(id, BLANK);
	await other.ready;
	await write('Una lunga risposta');
	other.fields.text = 'Ciao';
	await other.send(async () => true);
	expect(await startAgain()).toBe('Una lunga risposta');
});

test('a text that is on its way outlasts a restart', async () => {
	user.set({ username: 'lucia' });
	void (await write('Ciao')).send(() => new Promise(() => {}));
	draftOf(id, BLANK);
	flushSync();
	expect(await startAgain('lucia')).toBe('Ciao');
});

test('a changed record shows as it is now, but for what was touched and not changed elsewhere since', async () => {
	let record = $state.raw({ title: 'Prima', text: 'Uno' });
	const draft = draftOf(id, () => record);
	draft.fields.title = 'Dopo';
	record = { title: 'Altrove', text: 'Due' };
	expect([{ ...draft.fields }, draft.empty]).toEqual([{ title: 'Dopo', text: 'Due' }, false]);
	draftOf(id, () => record).fields.text = 'Due, e tre';
	expect({ ...draft.fields }).toEqual({ title: 'Altrove', text: 'Due, e tre' });
	record = { title: 'Altrove', text: 'Due, e tre' };
	expect(draft.empty).toBe(true);
});

test('changes are merged into the current version of their record, and stay unsent without it', async () => {
	logged.set('token');
	const draft = draftOf(id, { title: 'Prima', text: 'Uno' });
	draft.fields.title = 'Dopo';
	const save = vi.fn(async () => true);
	await draft.sendChanges(async () => ({ data: '', error: true, statusCode: 500 }), save);
	expect([save.mock.calls, draft.fields.title]).toEqual([[], 'Dopo']);
	const data = { title: 'Prima', text: 'Scritto altrove' };
	await draft.sendChanges(async () => ({ data, error: false, statusCode: 200 }), save);
	expect(save.mock.calls).toEqual([[{ title: 'Dopo', text: 'Scritto altrove' }]]);
});

test('what is added to a change stays, also when that had arrived without an answer', async () => {
	let record = { text: 'Uno', pictures: [] as string[] };
	const draft = draftOf(id, () => record);
	await draft.ready;
	draft.fields.text = 'Due';
	await draft.send(async () => undefined);
	draft.fields.text = 'Due, e tre';
	// The service may write it in another way.
	record = { ...record, text: 'Due\n' };
	expect(draftOf(id, () => record).fields.text).toBe('Due, e tre');
	draft.fields.text = 'Due, tre e quattro';
	record = { ...record, text: 'Altrove' };
	expect(draftOf(id, () => record).fields.text).toBe('Altrove');
});

test.each([
	['arrives', true, 'Altrove'],
	['is refused', undefined, 'Dopo']
])('whoever comes back to a change finds it on its way until it %s', async (_, answer, title) => {
	let record = $state.raw({ title: 'Prima', text: 'Uno' });
	const first = Promise.withResolvers<boolean | undefined>();
	const deliver = vi.fn(() => first.promise);
	const draft = draftOf(id, () => record);
	draft.fields.title = 'Dopo';
	const delivery = draft.send(deliver);

	const form = draftOf(id, () => record);
	expect([{ ...form.fields }, form.sending]).toEqual([{ title: 'Dopo', text: 'Uno' }, true]);
	first.resolve(answer);
	await delivery;
	expect(deliver).toHaveBeenCalledWith({ title: 'Dopo', text: 'Uno' }, { title: 'Dopo' });
	record = { title: answer ? 'Altrove' : 'Prima', text: 'Due' };
	expect([{ ...form.fields }, form.sending]).toEqual([{ title, text: 'Due' }, false]);
});

test('a user who signs in finds their text where a guest has written none, or else after that', async () => {
	user.set({ username: 'lucia' });
	await write('Ciao');
	expect(await startAgain()).toBe('');
	user.set({ username: 'lucia' });
	await expect.poll(() => draftOf(id, BLANK).fields.text).toBe('Ciao');

	expect(await startAgain()).toBe('');
	await write('Da ospite');
	user.set({ username: 'lucia' });
	expect(await startAgain('lucia')).toBe('Da ospite');
	await draftOf(id, BLANK).send(async () => true);
	expect(draftOf(id, BLANK).fields.text).toBe('Ciao');
	expect(await startAgain()).toBe('');
});
