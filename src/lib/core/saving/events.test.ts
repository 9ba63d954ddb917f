import { expect, test } from 'vitest';
import { subscribeWeakly, emit } from './events.ts';

test('a list hears of what it listens to', () => {
	const list = {};
	const heard: string[] = [];
	subscribeWeakly(list, 'library', ({ pathName }) => heard.push(pathName));
	emit('library', { pathName: 'nido' });
	emit('tastes', {});
	expect(heard).toEqual(['nido']);
});
