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

/** Ranking for one query string. Choices on the page are written to the query. */
class Ranking {
	readonly results = new RankedSeries();
	address = '';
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

	choose(choice: { tab?: RankingTab; rankFor?: RankFor }): void {
		replaceQuery(changeRankingQuery(location.search, choice));
		this.#show(location.search);
	}

	#show(address: string): void {
		this.address = address;
		this.#query = readRankingQuery(address);
		const { tab, rankFor, data } = this.#query;
		const direction = rankFor ? 'asc' : data.sort.direction;
		this.results.search('', criteriaOf({ ...data, sort: { field: tab, direction } }));
	}
}

/** Stack of rankings: badges in a series popup link from one ranking to another, and Back returns. */
export class Rankings {
	shown = $state.raw(new Ranking(location.search));
	readonly #previous: { ranking: Ranking; scrollTop: number }[] = [];

	/**
	 * Displays the ranking of the current address. `scrollTop` is stored with the ranking that is left.
	 * Returns the scroll position to restore, or undefined if the address hasn't changed.
	 */
	follow(scrollTop: number): number | undefined {
		if (location.search === this.shown.address) return undefined;
		const last = this.#previous.at(-1);
		if (last?.ranking.address === location.search) {
			this.#previous.pop();
			this.shown = last.ranking;
			return last.scrollTop;
		}
		this.#previous.push({ ranking: this.shown, scrollTop });
		this.shown = new Ranking(location.search);
		return 0;
	}
}
