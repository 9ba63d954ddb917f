import { expect, test } from 'vitest';
import { listen, tell } from './changes.ts';

test('a list hears of what it listens to', () => {
	const list = {};
	const heard: string[] = [];
	listen(list, 'library', ({ pathName }) => heard.push(pathName));
	tell('library', { pathName: 'nido' });
	tell('tastes', {});
	expect(heard).toEqual(['nido']);
});
