import { expect, test } from 'vitest';
import { Favorites } from './favorites.svelte.ts';

const open = (items: string, left?: string) =>
	new Favorites([...items], (item) => item, left === undefined ? undefined : [...left]);
const shown = ({ items }: Favorites<string>) => items.join('');

test('ten can be chosen; one too many is refused, and the others can be added all the same', () => {
	const favorites = open('abcdefgh');
	favorites.startChoosing();
	for (const item of 'xyz') favorites.toggle(item);
	expect([favorites.isChosen('z'), favorites.limitReached]).toEqual([false, true]);
	favorites.toggle('x');
	expect(favorites.limitReached).toBe(false);
	favorites.toggle('z');
	favorites.stopChoosing();
	expect([shown(favorites), favorites.full]).toEqual(['abcdefghyz', true]);
});

test('whoever thinks better of removing gets back what was there, added ones too', () => {
	const favorites = open('abc');
	favorites.startChoosing();
	favorites.toggle('x');
	favorites.stopChoosing();
	favorites.startRemoving();
	favorites.remove('x');
	favorites.remove('a');
	favorites.stopRemoving({ takeBack: true });
	expect(shown(favorites)).toBe('abcx');
});

test.each([
	['as they were saved', open('abc'), undefined],
	['as they could not be saved before', open('abc', 'acb'), ['a', 'c', 'b']],
	['as they were saved, after others that could not be', open('abc', 'abc'), ['a', 'b', 'c']],
	['fewer of them', open('abcd', 'abc'), ['a', 'b', 'c']]
])('they are saved again only when they differ: %s', (_, favorites, changes) => {
	favorites.move({ from: 0, to: 2 });
	favorites.move({ from: 2, to: 0 });
	expect(favorites.takeChanges()).toEqual(changes);
	expect(favorites.takeChanges()).toBeUndefined();
});
