/*
 * Checks marks on paper volumes from two sides: the states that a shelf shows after a mark, and
 * the changes to send for it. Each row of the table marks volumes of `Regular` on one common
 * shelf, then compares volumes 1 to 4 and the difference to the old shelf. The last test starts
 * from an empty shelf.
 */
import { expect, test } from 'vitest';
import {
	markVolumes,
	paperChanges,
	paperStates,
	type PaperChanges,
	type PaperShelf,
	type PaperState
} from './paper-marks.ts';

/** Volume 1 is read, 2 owned, 3 on the wishlist and 4 missing. The second edition must stay unchanged. */
const shelf: PaperShelf = {
	onShelf: true,
	owned: [
		{ name: 'Deluxe', volumes: [{ number: 1, status: 'read' }] },
		{
			name: 'Regular',
			volumes: [
				{ number: 1, status: 'read' },
				{ number: 2, status: 'not_read' }
			]
		}
	],
	wished: [
		{ edition: 'Deluxe', number: [2] },
		{ edition: 'Regular', number: [3] }
	]
};
/**
 * `wished` carries the wishes of the whole series, so this one is expected again wherever a wish
 * for `Regular` changes.
 */
const deluxeWish = { edition: 'Deluxe', number: [2] };
const nothing: PaperChanges = { owned: [], statuses: [] };

// Columns: the new state, the marked volumes, the states of volumes 1 to 4 afterwards, and the
// changes. Saving a changed list resets its read marks, so the first row sends volume 1 as read
// again, though nobody marked it.
test.each<[PaperState, number[], PaperState[], PaperChanges]>([
	[
		'owned',
		[3, 4],
		['read', 'owned', 'owned', 'owned'],
		{
			owned: [{ name: 'Regular', volumes: [1, 2, 3, 4] }],
			statuses: [{ editionName: 'Regular', read: [1], notRead: [] }],
			wished: [deluxeWish]
		}
	],
	[
		'owned',
		[1, 2],
		['owned', 'owned', 'wish', 'missing'],
		{ ...nothing, statuses: [{ editionName: 'Regular', read: [], notRead: [1] }] }
	],
	[
		'read',
		[2],
		['read', 'read', 'wish', 'missing'],
		{ ...nothing, statuses: [{ editionName: 'Regular', read: [2], notRead: [] }] }
	],
	[
		'read',
		[4],
		['read', 'owned', 'wish', 'read'],
		{
			owned: [{ name: 'Regular', volumes: [1, 2, 4] }],
			statuses: [{ editionName: 'Regular', read: [1, 4], notRead: [] }]
		}
	],
	[
		'wish',
		[1, 3],
		['wish', 'owned', 'wish', 'missing'],
		{
			owned: [{ name: 'Regular', volumes: [2] }],
			statuses: [],
			wished: [deluxeWish, { edition: 'Regular', number: [1, 3] }]
		}
	],
	[
		'missing',
		[1, 2, 3],
		['missing', 'missing', 'missing', 'missing'],
		{ owned: [{ name: 'Regular', volumes: [] }], statuses: [], wished: [deluxeWish] }
	],
	['missing', [4], ['read', 'owned', 'wish', 'missing'], nothing]
])('marks volumes as %s: %o', (state, numbers, states, changes) => {
	// `markVolumes` has to leave `shelf` as it is, because the other rows and the comparisons
	// below use it too.
	const marked = markVolumes(shelf, { edition: 'Regular', numbers, state });
	const found = paperStates(marked, 'Regular');
	expect([1, 2, 3, 4].map((number) => found.get(number) ?? 'missing')).toEqual(states);
	expect(paperStates(marked, 'Deluxe')).toEqual(paperStates(shelf, 'Deluxe'));
	expect(paperChanges(shelf, marked)).toEqual(changes);
});

test('the first mark adds the series to the paper library', () => {
	const empty: PaperShelf = { onShelf: false, owned: [], wished: [] };
	const marked = markVolumes(empty, { edition: 'Regular', numbers: [2], state: 'wish' });
	expect(paperStates(marked, 'Regular')).toEqual(new Map([[2, 'wish']]));
	// `Regular` now has an entry without volumes. No volumes before and none after count as the
	// same list, so `owned` stays empty.
	expect(paperChanges(empty, marked)).toEqual({
		...nothing,
		wished: [{ edition: 'Regular', number: [2] }]
	});
});
