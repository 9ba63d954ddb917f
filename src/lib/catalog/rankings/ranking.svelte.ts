import { criteriaOf } from '#lib/comics/filters/search-criteria.ts';
import { season } from '#lib/comics/season/season.svelte.ts';
import { SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { replaceQuery } from '#lib/core/history/query.ts';
import {
	changeRankingQuery,
	readRankingQuery,
	type RankFor,
	type RankingQuery,
	type RankingTab
} from './ranking-query.ts';

/** Loading a second page counts as a visit of the rankings, which a season challenge requires. */
class RankedSeries extends SeriesResults {
	override async more(): Promise<void> {
		const before = this.items.length;
		await super.more();
		if (before > 0 && this.items.length > before) season.advanceChallenges('visitranking');
	}
}

/** Ranking that the URL's query describes. Choices on the page are written to the query. */
export class Ranking {
	readonly results = new RankedSeries();
	#query = $state.raw<RankingQuery>(readRankingQuery(location.search));

	constructor() {
		this.#search();
	}

	get tab(): RankingTab {
		return this.#query.tab;
	}

	get rankFor(): RankFor | undefined {
		return this.#query.rankFor;
	}

	choose(choice: { tab?: RankingTab; rankFor?: RankFor }): void {
		replaceQuery(changeRankingQuery(location.search, choice));
		this.#query = readRankingQuery(location.search);
		this.#search();
	}

	#search(): void {
		const { tab, rankFor, data } = this.#query;
		const direction = rankFor ? 'asc' : data.sort.direction;
		this.results.search('', criteriaOf({ ...data, sort: { field: tab, direction } }));
	}
}
