import { expect, test } from 'vitest';
import { changeRankingQuery, readRankingQuery } from './ranking-query.ts';

const GLOBAL = { name: 'global', value: '' };

test.each([
	['', 'ranking', GLOBAL],
	['?tab=popularity', 'popularity', GLOBAL],
	['?sort_field=readingsPosition&sort_direction=desc', 'readingsPosition', GLOBAL],
	['?tab=title&sort_field=popularity', 'popularity', GLOBAL],
	['?category=Manga', 'ranking', { name: 'categories', value: 'Manga' }],
	['?tab=popularity&editor=Lupo%20%26%20Co', 'popularity', { name: 'editor', value: 'Lupo & Co' }],
	['?editor=Tuonoblu|Hoshimori', 'ranking', undefined],
	['?editor=Tuonoblu%7CHoshimori', 'ranking', undefined],
	['?editor=Tuonoblu&editor=Hoshimori', 'ranking', undefined],
	['?editor=Tuonoblu&genre=Azione', 'ranking', undefined],
	['?colour=blue', 'ranking', undefined]
])('the query string "%s" selects the tab "%s" and the filter %o', (query, tab, rankFor) => {
	expect(readRankingQuery(query)).toEqual({ tab, rankFor, data: expect.anything() });
});

test('replaces the tab or the filter and keeps the other parameters unchanged', () => {
	const custom = '?sort_field=ranking&genre=Azione%20%26%20Avventura|Horror&status=ended';
	const sorted = changeRankingQuery(custom, { tab: 'popularity' });
	expect(sorted).toBe('?genre=Azione+%26+Avventura%7CHorror&status=ended&tab=popularity');

	const rankFor = { name: 'editor', value: 'Uno + Due & Tre' } as const;
	const limited = changeRankingQuery(sorted, { rankFor });
	expect(readRankingQuery(limited)).toMatchObject({ tab: 'popularity', rankFor });
	expect(changeRankingQuery(limited, { rankFor: { name: 'global', value: '' } })).toBe(
		'?tab=popularity'
	);
});
