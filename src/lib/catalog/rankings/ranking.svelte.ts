import { criteriaOf } from '#lib/comics/filters/search-criteria.ts';
import { SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { advanceChallenges } from '#lib/core/advance-challenges.ts';
import { replaceQuery } from '#lib/core/history/query.ts';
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

/** The ranking that an address asks for. What is chosen on the page goes into its address. */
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

/** The badges of a series that is open over a ranking lead to another one, and Back to the first. */
export class Rankings {
	shown = $state.raw(new Ranking(location.search));
	readonly #below: { ranking: Ranking; place: number }[] = [];

	/**
	 * Shows what the page's address asks for. When that is another ranking, takes the place where this
	 * one is left, and answers that of the other.
	 */
	follow(place: number): number | undefined {
		if (location.search === this.shown.address) return undefined;
		const last = this.#below.at(-1);
		if (last?.ranking.address === location.search) {
			this.#below.pop();
			this.shown = last.ranking;
			return last.place;
		}
		this.#below.push({ ranking: this.shown, place });
		this.shown = new Ranking(location.search);
		return 0;
	}
}
