import { expect, test } from 'vitest';
import { OwnText } from './own-text.svelte.ts';

test('a form that was left before its text came keeps nothing of it', async () => {
	const { promise, resolve } = Promise.withResolvers<{ text: string }>();
	const form = new OwnText({
		id: 'left early',
		blank: { text: '' },
		load: () => promise,
		save: async () => undefined
	});
	form.leave();
	resolve({ text: 'Scritto da tempo' });
	await expect.poll(() => form.state).toBe('ready');
	expect(form.draft.empty).toBe(true);
});
