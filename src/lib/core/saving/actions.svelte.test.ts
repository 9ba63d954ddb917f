import { expect, test } from 'vitest';
import { runAction } from './actions.svelte.ts';
import { logged } from '../stores.ts';

test('a tap on what runs already is dropped, but what is more than that has its turn', async () => {
	logged.set('token');
	const done: string[] = [];
	const change = (name: string, waits = false) =>
		runAction('review', {
			waits,
			save: async () => {
				done.push(name);
				return { data: undefined, error: false, statusCode: 200 };
			}
		});
	await Promise.all([change('vote'), change('vote'), change('text', true), change('none', true)]);
	expect(done).toEqual(['vote', 'text', 'none']);
});
