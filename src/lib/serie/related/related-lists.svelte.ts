import { get } from 'svelte/store';
import { searchCharacters } from '#lib/comics/characters/character-reactions.ts';
import { getSuggestedSeries } from '#lib/comics/series-index/series-index.ts';
import { ofShownSerie, type ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import { followPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { followPosts } from '#lib/comics/talk/posts.ts';
import { act } from '#lib/core/saving/act.svelte.ts';
import { convert } from '#lib/core/api/answers.ts';
import { getSeriePlaylists } from '#lib/core/api/catalogue.ts';
import { getDiscussionThreads, getReviews } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getAdvices, getMyAdvices, getRelatedSeries, saveAdvices } from '#lib/core/api/series.ts';
import { listen } from '#lib/core/saving/changes.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type {
	AdvisedSerie,
	Character,
	Playlist,
	Review,
	Serie,
	SerieSummary,
	Thread
} from '#lib/core/records.ts';
import { inTurn } from '#lib/core/saving/turns.ts';
import { logged } from '#lib/core/stores.ts';

/** So many of each list stand on the series' own page. */
export const FIRST = 10;

const idOf = ({ pathName }: SerieSummary) => pathName;

/** What there is around a series: each list is asked for by itself, where it is shown. */
class RelatedLists {
	readonly related: PagedList<Serie>;
	readonly advices: PagedList<AdvisedSerie>;
	readonly playlists: PagedList<Playlist>;
	readonly characters: PagedList<Character>;
	readonly reviews: PagedList<Review>;
	/** The posts of its board. */
	readonly board: PagedList<Thread>;
	suggested = $state.raw<Serie[]>();
	/** What the user advises; unset until the service has told it. */
	userAdvices = $state.raw<SerieSummary[]>();
	/** The user picks series to advise; `SeriePopups` shows the popup. */
	recommending = $state(false);
	#serie: ShownSerie;

	constructor(serie: ShownSerie) {
		this.#serie = serie;
		const { pathName } = serie;
		this.related = new PagedList({
			idOf,
			load: () =>
				convert(getRelatedSeries({ pathName }), (page) => ({ page, totalItems: page.length }))
		});
		this.advices = new PagedList({
			idOf: ({ _id, pathName }) => _id ?? pathName,
			sortValueOf: ({ title }) => title.it,
			load: (cursor) => {
				if (get(logged) && !this.userAdvices) void this.askMine();
				return getAdvices({ pathName, ...cursor });
			}
		});
		this.playlists = new PagedList({
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) =>
				getSeriePlaylists({
					pathName,
					...cursor,
					sort: { field: 'createdAt', direction: 'desc' },
					filter: {}
				})
		});
		this.characters = new PagedList({
			limit: FIRST,
			sortValueOf: ({ name }) => name,
			load: (cursor) =>
				searchCharacters({
					...cursor,
					sort: { field: 'name', direction: 'asc' },
					filter: { seriesId: serie.record._id }
				})
		});
		this.reviews = new PagedList({
			limit: FIRST,
			sortValueOf: ({ vote }) => vote,
			load: (cursor) =>
				getReviews({ ...cursor, sort: { field: 'vote', direction: 'desc' }, entityId: pathName })
		});
		this.board = new PagedList({
			limit: FIRST,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) =>
				getDiscussionThreads({
					...cursor,
					sort: { field: 'date', direction: 'desc' },
					entityId: serie.record.officialGroup?.seriesDiscussion?._id ?? ''
				})
		});
		followPlaylists(this.playlists);
		followPosts(this.board, (post) => post.seriesPathName === pathName);
		listen(this, 'review', (change) => {
			if (change.pathName === pathName) this.reviews.distrust();
		});
	}

	/** Index and service may both have none. */
	async loadSuggested(): Promise<void> {
		this.suggested ??= await getSuggestedSeries(this.#serie.record).catch(() => []);
	}

	/** Without success it stays unknown, and is asked for again where it is needed. */
	async askMine(): Promise<ApiResult<SerieSummary[]>> {
		const answer = await getMyAdvices({ pathName: this.#serie.pathName });
		if (!answer.error) this.userAdvices = answer.data;
		return answer;
	}

	async recommend(): Promise<void> {
		const { pathName } = this.#serie;
		// Saving replaces all of the user's advices, so they must be known.
		const known = await act(`advices ${pathName}`, {
			save: () => inTurn('advices', () => this.askMine())
		});
		if (known) this.recommending = true;
	}

	/** The user advises one more of the series that others advise. */
	async advise(advice: AdvisedSerie): Promise<void> {
		const { _id, pathName, coverImage, title } = advice;
		let newAdvices: SerieSummary[] | undefined;
		const done = await act(`advise ${pathName}`, {
			save: () =>
				inTurn('advices', async () => {
					const mine = await this.askMine();
					if (mine.error || mine.data.some((one) => one.pathName === pathName)) return mine;
					newAdvices = [...mine.data, { _id, pathName, coverImage, title }];
					const seriesAdviced = newAdvices.map(idOf);
					return saveAdvices({ pathName: this.#serie.pathName, seriesAdviced });
				})
		});
		if (!done || !newAdvices) return;
		this.userAdvices = newAdvices;
		this.advices.replace({ ...advice, totalUsers: advice.totalUsers + 1 });
		showNotice(get(t)('ctx.serie.advices.success'));
	}

	/** The user has saved another choice. */
	changeAdvices(newAdvices: SerieSummary[]): void {
		this.userAdvices = newAdvices;
		void this.advices.refresh();
	}
}

export const relatedTo = ofShownSerie((serie) => new RelatedLists(serie));
