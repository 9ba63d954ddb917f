import { expect, test } from 'vitest';
import { keepUp, tell } from './changes.ts';

test('a list hears once, on its next screen, what was told while none showed it', () => {
	const list = {};
	const heard: string[] = [];
	const show = () => keepUp(list, 'follow', ({ pathName }) => heard.push(pathName));
	const follow = (pathName: string) => tell('follow', { pathName, following: true });

	follow('before it was made');
	const leave = show();
	follow('shown');
	leave();
	follow('meanwhile');
	tell('tastes', {});
	show()();
	show();
	expect(heard).toEqual(['shown', 'meanwhile']);
});
