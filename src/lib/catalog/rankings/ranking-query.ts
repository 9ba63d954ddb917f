import { applyAdvancedSearchQuery } from '#lib/comics/filters/search-address.ts';
import { newSearchData, type AdvancedSearchData } from '#lib/comics/filters/search-data.ts';
import { NAME_FILTERS } from '#lib/comics/series-index/filters.ts';

/** Each tab is named after the field of a series that contains its rank. */
export const RANKING_TABS = ['ranking', 'popularity', 'readingsPosition'] as const;
export type RankingTab = (typeof RANKING_TABS)[number];

/** Which series compete in the ranking: all, or those of one category or publisher. */
export interface RankFor {
	name: 'global' | 'categories' | 'editor';
	value: string;
}

export interface RankingQuery {
	tab: RankingTab;
	/** Undefined if the address contains filters that the page doesn't offer. */
	rankFor?: RankFor;
	data: AdvancedSearchData;
}

/** Query parameters that change the order, not which series are ranked. */
const ORDER_KEYS = ['tab', 'sort_field', 'sort_direction'];
const addressOf = (name: 'categories' | 'editor') => NAME_FILTERS[name].address;

const isTab = (word: string | null): word is RankingTab =>
	RANKING_TABS.includes(word as RankingTab);

export function readRankingQuery(search: string): RankingQuery {
	const data = newSearchData();
	applyAdvancedSearchQuery(data, search);
	const query = new URLSearchParams(search);
	const tab = [query.get('tab'), query.get('sort_field')].find(isTab) ?? 'ranking';
	return { tab, rankFor: rankForOf(query, data), data };
}

function rankForOf(query: URLSearchParams, { filter }: AdvancedSearchData): RankFor | undefined {
	const filterKeys = new Set([...query.keys()].filter((key) => !ORDER_KEYS.includes(key)));
	if (filterKeys.size === 0) return { name: 'global', value: '' };
	for (const name of ['categories', 'editor'] as const) {
		const [one, ...others] = filter[name];
		const alone = filterKeys.size === 1 && filterKeys.has(addressOf(name)) && others.length === 0;
		if (one && alone) return { name, value: one.name };
	}
	return undefined;
}

/** Changes the tab or the filter (category or publisher) in a ranking's query string. */
export function changeRankingQuery(
	search: string,
	{ tab = readRankingQuery(search).tab, rankFor }: { tab?: RankingTab; rankFor?: RankFor }
): string {
	const query = new URLSearchParams(rankFor ? '' : search);
	query.delete('sort_field');
	query.set('tab', tab);
	if (rankFor && rankFor.name !== 'global') query.set(addressOf(rankFor.name), rankFor.value);
	return `?${query}`;
}
