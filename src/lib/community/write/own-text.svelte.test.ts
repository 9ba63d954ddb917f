import { expect, test, vi } from 'vitest';
import { logged } from '#lib/core/stores.ts';
import { OwnText } from './own-text.svelte.ts';

test('shows the saved text with unsent changes', async () => {
	logged.set('token');
	const stored = { title: 'Prima', text: 'Scritto da tempo' };
	const save = vi.fn(async () => true);
	const open = () =>
		new OwnText({
			id: 'own text',
			blank: { title: '', text: '' },
			load: async () => ({ data: { ...stored }, error: false, statusCode: 200 }),
			save
		});
	const form = open();
	await expect.poll(() => form.state).toBe('ready');
	expect(form.changed).toBe(false);
	form.draft.fields.title = 'Dopo';
	expect(form.changed).toBe(true);

	stored.text = 'Scritto altrove';
	const next = open();
	await expect.poll(() => next.state).toBe('ready');
	expect(next.draft.fields).toMatchObject({ title: 'Dopo', text: 'Scritto altrove' });

	next.draft.fields.text = 'Abbozzato';
	stored.text = 'Scritto altrove, e dopo';
	const last = open();
	await expect.poll(() => last.state).toBe('ready');
	expect(last.draft.fields).toMatchObject({ title: 'Dopo', text: 'Scritto altrove, e dopo' });

	// The text was deleted on another device while the form was open.
	stored.text = '';
	await last.publish();
	expect(save).toHaveBeenCalledWith({ ...stored, title: 'Dopo' });
});
