import { expect, test } from 'vitest';
import { Favorites } from './favorites.svelte.ts';

const open = (items: string, left?: string) =>
	new Favorites([...items], (item) => item, left === undefined ? undefined : [...left]);
const shown = ({ items }: Favorites<string>) => items.join('');

test('accepts ten favourites and refuses another one', () => {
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

test('restores removed items when removing is cancelled', () => {
	const favorites = open('abc');
	favorites.startChoosing();
	favorites.toggle('x');
	favorites.stopChoosing();
	favorites.startRemoving();
	favorites.remove('x');
	favorites.remove('a');
	favorites.stopRemoving({ discard: true });
	expect(shown(favorites)).toBe('abcx');
});

test.each([
	['unchanged', open('abc'), undefined],
	['changed earlier, but not saved', open('abc', 'acb'), ['a', 'c', 'b']],
	['unchanged, after an earlier change was not saved', open('abc', 'abc'), ['a', 'b', 'c']],
	['an item removed earlier, but not saved', open('abcd', 'abc'), ['a', 'b', 'c']]
])('returns the items to save: %s', (_, favorites, changes) => {
	favorites.move({ from: 0, to: 2 });
	favorites.move({ from: 2, to: 0 });
	expect(favorites.takeChanges()).toEqual(changes);
	expect(favorites.takeChanges()).toBeUndefined();
});
