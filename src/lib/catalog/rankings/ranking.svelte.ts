import { criteriaOf } from '#lib/comics/filters/search-criteria.ts';
import { SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { advanceChallenges } from '#lib/core/advance-challenges.ts';
import { replaceQuery } from '#lib/core/query.ts';
import {
	changeRankingQuery,
	readRankingQuery,
	type RankFor,
	type RankingQuery,
	type RankingTab
} from './ranking-query.ts';

/** Whoever reads on beyond the first page has visited the rankings, as a challenge may ask. */
class RankedSeries extends SeriesResults {
	override async more(): Promise<void> {
		const before = this.items.length;
		await super.more();
		if (before > 0 && this.items.length > before) advanceChallenges('visitranking');
	}
}

/** The ranking that the page's address asks for. What is chosen on the page goes there too. */
export class Ranking {
	readonly results = new RankedSeries();
	#address = '';
	#query = $state.raw<RankingQuery>(readRankingQuery(''));

	constructor(address: string) {
		this.#show(address);
	}

	get tab(): RankingTab {
		return this.#query.tab;
	}

	get rankFor(): RankFor | undefined {
		return this.#query.rankFor;
	}

	/** Tells whether the address asks for something else than what is shown. */
	follow(address: string): boolean {
		const changed = address !== this.#address;
		if (changed) this.#show(address);
		return changed;
	}

	choose(choice: { tab?: RankingTab; rankFor?: RankFor }): void {
		replaceQuery(changeRankingQuery(location.search, choice));
		this.follow(location.search);
	}

	#show(address: string): void {
		this.#address = address;
		this.#query = readRankingQuery(address);
		const { tab, rankFor, data } = this.#query;
		const direction = rankFor ? 'asc' : data.sort.direction;
		this.results.search('', criteriaOf({ ...data, sort: { field: tab, direction } }));
	}
}
