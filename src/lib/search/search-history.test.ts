import { get } from 'svelte/store';
import { expect, test } from 'vitest';
import type { SearchHistoryEntry } from '#lib/core/records.ts';
import { searchChronology } from '#lib/core/stores.ts';
import { searchHistory, withPick } from './search-history.ts';

const pick = (_id: string, name = _id): SearchHistoryEntry => ({
	type: 'editors',
	item: { _id, name }
});

test.each([
	['a new entry', ['b', 'c'], 'a', ['a', 'b', 'c']],
	['an existing entry', ['a', 'b', 'c'], 'c', ['c', 'a', 'b']],
	['a sixth entry', ['a', 'b', 'c', 'd', 'e'], 'f', ['f', 'a', 'b', 'c', 'd']]
])('puts %s first and keeps at most five', (_, before, id, after) => {
	const history = withPick(
		before.map((known) => pick(known)),
		pick(id, 'renamed')
	);
	expect(history.map(({ item }) => item._id)).toEqual(after);
});

test('ignores damaged entries', () => {
	const damaged = [null, { type: 'editors' }, { ...pick('a'), type: 'unknown' }];
	searchChronology.set([...damaged, pick('b')] as SearchHistoryEntry[]);
	expect(get(searchHistory)).toEqual([pick('b')]);
});
