/*
 * Runs `syncQueryParams` on the real `location`, so each call starts from the URL that the
 * previous one left.
 */
import { expect, test } from 'vitest';
import { getQueryParam, getQueryParamList, syncQueryParams } from './query.ts';

test('writes consecutive filter changes to the URL', () => {
	// `sort` equals its default and 0 counts as empty, so neither is written.
	syncQueryParams({ genres: ['a', 'b'], sort: 'title', page: 0 }, { sort: 'title' });
	syncQueryParams({ title: 'x' });
	expect(getQueryParamList('genres')).toEqual(['a', 'b']);
	expect([getQueryParam('title'), getQueryParam('sort'), getQueryParam('page')]).toEqual([
		'x',
		undefined,
		undefined
	]);
	syncQueryParams({ genres: [], title: '' });
	expect(location.search).not.toContain('genres');
});
