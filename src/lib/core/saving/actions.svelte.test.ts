import { expect, test } from 'vitest';
import { runAction } from './actions.svelte.ts';
import { logged } from '../stores.ts';

test('ignores repeated taps during an action, but queues actions with `waits`', async () => {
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
