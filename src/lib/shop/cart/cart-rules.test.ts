import { expect, test } from 'vitest';
import type { Cart, CartEntry, CartVolume } from '#lib/core/records.ts';
import { withoutVolume } from '../volumes-by-serie.ts';
import { suggestionsFrom, toPurchase, withVolume } from './cart-rules.ts';

const volume = (number: number, more: Partial<CartVolume> = {}): CartVolume => ({
	_id: `v${number}`,
	number,
	coverImage: '',
	price: { price: 5 },
	purchasable: true,
	...more
});
const entry = (pathName: string, ...volumes: (number | CartVolume)[]): CartEntry => ({
	series: {
		pathName,
		title: { it: pathName },
		coverImage: '',
		editors: [],
		authors: [],
		genres: [],
		subgenres: []
	},
	volumes: volumes.map((one) => (typeof one === 'number' ? volume(one) : one))
});
const shown = (cart: readonly { pathName: string; volumes: readonly CartVolume[] }[]) =>
	cart.map(({ pathName, volumes }) => [pathName, ...volumes.map(({ number }) => number)].join(' '));
const shownCart = (cart: Cart) =>
	shown(cart.map(({ series: { pathName }, volumes }) => ({ pathName, volumes })));

const cart = [entry('luna', 1, 3), entry('sole', 2)];

test('adds volumes to their series and removes empty series', () => {
	expect(shownCart(withVolume(cart, entry('luna'), volume(2)))).toEqual(['luna 1 2 3', 'sole 2']);
	expect(shownCart(withVolume(cart, entry('luna'), volume(3)))).toEqual(['luna 1 3', 'sole 2']);
	expect(shownCart(withVolume(cart, entry('aria'), volume(9)))).toEqual([
		'luna 1 3',
		'sole 2',
		'aria 9'
	]);
	const without = (pathName: string, number: number) =>
		shownCart(withoutVolume(cart, ({ series }) => series.pathName === pathName, number));
	expect(without('sole', 2)).toEqual(['luna 1 3']);
	expect(without('luna', 2)).toEqual(['luna 1 3', 'sole 2']);
});

test('only buys selected volumes that are for sale', () => {
	const odd = [
		entry('luna', 1, volume(2, { price: { price: 0 } }), volume(3, { purchasable: false })),
		entry('aria', volume(1, { price: undefined as never })),
		...cart.slice(1)
	];
	expect(shown(toPurchase(odd, () => true))).toEqual(['luna 1', 'sole 2']);
	expect(shown(toPurchase(odd, (pathName) => pathName === 'sole'))).toEqual(['sole 2']);
});

test.each<[string, string[], string[]]>([
	['the next volume of each series', [], ['luna 2', 'aria 1']],
	[
		'more volumes of a series after one of its suggestions was added',
		['luna'],
		['luna 2', 'luna 4', 'luna 5', 'aria 1']
	]
])('suggests %s', (_, taken, expected) => {
	const wished = [
		entry('luna', 6, 5, 4, 3, 2),
		entry('sole', 2),
		entry('aria', volume(0, { purchasable: false }), 1)
	];
	const found = suggestionsFrom(wished, cart, new Set(taken));
	expect(found.map(({ entry, volume }) => `${entry.series.pathName} ${volume.number}`)).toEqual(
		expected
	);
});
