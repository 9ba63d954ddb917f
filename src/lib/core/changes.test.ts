import { expect, test } from 'vitest';
import { keepUp, tell } from './changes.ts';

test('a list hears once, on its next screen, what was told while none showed it', () => {
	const list = {};
	const heard: string[] = [];
	const show = () => keepUp(list, 'library', ({ pathName }) => heard.push(pathName));
	const change = (pathName: string) => tell('library', { pathName });

	change('before it was made');
	const leave = show();
	change('shown');
	leave();
	change('meanwhile');
	tell('tastes', {});
	show()();
	show();
	expect(heard).toEqual(['shown', 'meanwhile']);
});
