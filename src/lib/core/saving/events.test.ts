/*
 * Checks that a weakly subscribed listener hears its own topic and nothing emitted on another one.
 */
import { expect, test } from 'vitest';
import { subscribeWeakly, emit } from './events.ts';

test('notifies subscribed lists', () => {
	const list = {};
	const heard: string[] = [];
	subscribeWeakly(list, 'library', ({ pathName }) => heard.push(pathName));
	emit('library', { pathName: 'nido' });
	emit('tastes', {});
	expect(heard).toEqual(['nido']);
});
