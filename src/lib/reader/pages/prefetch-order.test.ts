import { expect, test } from 'vitest';
import { prefetchOrder } from './prefetch-order.ts';

test.each([
	[0, 20, false, [0, 1, 2, 3]],
	[19, 20, false, [19, 18, 17, 16]],
	[10, 20, false, [10, 11, 9, 12, 13, 8, 7]],
	[10, 20, true, [10, 11, 9, 12, 13, 8, 7, 14, 15, 16, 6, 5, 4]],
	[0, 1, true, [0]]
])('prefetches the nearest pages first at page %i of %i', (current, count, wide, order) => {
	expect(prefetchOrder(current, count, wide)).toEqual(order);
});
