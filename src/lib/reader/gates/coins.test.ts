/*
 * Checks that the lower price counts and is rounded up to whole coins: 3.493 gives 350.
 */
import { expect, test } from 'vitest';
import { coinsFor } from './coins.ts';

test.each([
	[{ price: 1.1 }, 110],
	[{ price: 4.35 }, 435],
	[{ price: 4.99, salePrice: 3.493 }, 350],
	[{ price: 4.99, salePrice: 4.99 }, 499],
	[{ price: 2, salePrice: 3 }, 200]
])('%o costs %i coins', (price, coins) => expect(coinsFor(price)).toBe(coins));
