import { expect, test } from 'vitest';
import { pairPages } from './pair-pages.ts';

/** Expected spreads as text: "0 12 3" means page 0 alone, then 1 and 2 together, then 3 alone. */
test.each([
	['Comics', 10, [], undefined, '0 12 34 56 78 9'],
	[undefined, 4, [], undefined, '0 12 3'],
	['Manga', 6, [], undefined, '01 23 45'],
	['Manga', 6, [], true, '0 12 34 5'],
	['Comics', 10, [3], undefined, '0 12 3 45 67 89'],
	// Displaying page 0 alone keeps pages 1 and 2 together before the extra page 3.
	['Manga', 10, [3], undefined, '0 12 3 45 67 89'],
	// If that isn't possible, the page before the extra page is also displayed alone.
	['Manga', 10, [3, 7], undefined, '0 12 3 45 6 7 89'],
	['Comics', 6, [4], undefined, '0 12 3 4 5'],
	['Manga', 5, [0], undefined, '0 12 34'],
	['Comics', 1, [], undefined, '0'],
	['Comics', 0, [], undefined, '']
])(
	'pairs pages: category %s, %i pages, extra pages %j, first page on the left: %s',
	(category, count, extra, firstPageLeft, expected) => {
		const pages = Array.from({ length: count }, String);
		const spreads = pairPages(category, { pages, extra, firstPageLeft });
		expect(spreads.map((spread) => spread.join('')).join(' ')).toBe(expected);
	}
);
