import { get } from 'svelte/store';
import { searchCharacters } from '#lib/comics/characters/character-reactions.ts';
import { getSuggestedSeries } from '#lib/comics/series-index/series-index.ts';
import { ofShownSerie, type ShownSerie } from '#lib/comics/serie/shown-serie.svelte.ts';
import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { subscribeToPosts } from '#lib/comics/talk/posts.ts';
import { runAction } from '#lib/core/saving/actions.svelte.ts';
import { convert } from '#lib/core/api/responses.ts';
import { getSeriePlaylists } from '#lib/core/api/catalogue.ts';
import { getDiscussionThreads, getReviews } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getAdvices, getMyAdvices, getRelatedSeries, saveAdvices } from '#lib/core/api/series.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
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
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { logged } from '#lib/core/stores.ts';

/** Number of entries per list on the series' page. */
export const FIRST = 10;

const idOf = ({ pathName }: SerieSummary) => pathName;

/**
 * Lists that belong to a series: related series, recommendations, playlists and board posts. Each is
 * loaded when it is displayed.
 */
class RelatedLists {
	readonly related: PagedList<Serie>;
	readonly advices: PagedList<AdvisedSerie>;
	readonly playlists: PagedList<Playlist>;
	readonly characters: PagedList<Character>;
	readonly reviews: PagedList<Review>;
	/** Posts of the series' board. */
	readonly board: PagedList<Thread>;
	suggested = $state.raw<Serie[]>();
	/** The user's own recommendations; undefined until loaded. */
	userAdvices = $state.raw<SerieSummary[]>();
	/** Whether the popup for recommending series is open. `SeriePopups` displays it. */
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
				if (get(logged) && !this.userAdvices) void this.loadMine();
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
		subscribeToPlaylists(this.playlists);
		subscribeToPosts(this.board, (post) => post.seriesPathName === pathName);
		subscribeWeakly(this, 'review', (change) => {
			if (change.pathName === pathName) this.reviews.markStale();
		});
	}

	/**
	 * Loads the suggested series, or an empty list if neither the local index nor the service is available.
	 */
	async loadSuggested(): Promise<void> {
		this.suggested ??= await getSuggestedSeries(this.#serie.record).catch(() => []);
	}

	/**
	 * Loads the user's recommendations. After an error, `userAdvices` remains undefined and is requested
	 * again when needed.
	 */
	async loadMine(): Promise<ApiResult<SerieSummary[]>> {
		const answer = await getMyAdvices({ pathName: this.#serie.pathName });
		if (!answer.error) this.userAdvices = answer.data;
		return answer;
	}

	async recommend(): Promise<void> {
		const { pathName } = this.#serie;
		// Saving replaces all recommendations, so the current ones must be loaded first.
		const known = await runAction(`advices ${pathName}`, {
			save: () => enqueue('advices', () => this.loadMine())
		});
		if (known) this.recommending = true;
	}

	/** Adds a series that others recommend to the user's own recommendations. */
	async advise(advice: AdvisedSerie): Promise<void> {
		const { _id, pathName, coverImage, title } = advice;
		let newAdvices: SerieSummary[] | undefined;
		const done = await runAction(`advise ${pathName}`, {
			save: () =>
				enqueue('advices', async () => {
					const mine = await this.loadMine();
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

	/** Called after the user has saved other recommendations. */
	changeAdvices(newAdvices: SerieSummary[]): void {
		this.userAdvices = newAdvices;
		void this.advices.refresh();
	}
}

export const relatedTo = ofShownSerie((serie) => new RelatedLists(serie));
