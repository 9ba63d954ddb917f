import { getDiscussion, getDiscussionThreads, getThread } from '#lib/core/api/community.ts';
import { showMissing } from '#lib/core/notice.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { DiscussedVolume, PageState, Serie, SerieSummary, Thread } from '#lib/core/records.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { followPosts } from '#lib/comics/talk/follow-posts.ts';
import { Writing } from '../write/writing.svelte.ts';

const NEWEST_FIRST = { field: 'date', direction: 'desc' } as const;

type Opening = Pick<
	PageState,
	'showPopupDiscussion' | 'discussionVolume' | 'discussionSerie' | 'popupCommentToVolumeData'
>;

/** Whoever opens them knows the discussion by its volume, by its id, or by a comment in it. */
export function discussionIdOf(opening: Opening): string {
	const { showPopupDiscussion, discussionVolume, popupCommentToVolumeData } = opening;
	const { discussion } = discussionVolume ?? {};
	const id = typeof discussion === 'object' ? discussion._id : discussion;
	const named = typeof showPopupDiscussion === 'string' ? showPopupDiscussion : undefined;
	return id ?? popupCommentToVolumeData?.discussionId ?? named ?? '';
}

/** The comments on one volume. */
export class VolumeComments {
	volume = $state.raw<DiscussedVolume>();
	serie = $state.raw<SerieSummary & Partial<Pick<Serie, 'category' | 'loadMode'>>>();
	readonly list: PagedList<Thread>;
	readonly writing: Writing;
	/** The comment that somebody was led to; it stands first. */
	readonly wantedId?: string;
	readonly #id: string;
	readonly #pathName?: string;

	constructor(opening: Opening) {
		const { discussionVolume, discussionSerie, popupCommentToVolumeData: target } = opening;
		this.volume = discussionVolume;
		this.serie = discussionSerie;
		this.wantedId = target?.commentId;
		this.#id = discussionIdOf(opening);
		this.#pathName = discussionSerie?.pathName ?? target?.pathName;
		this.writing = new Writing(this.#id, () => ({ discussionId: this.#id }));
		this.list = new PagedList({
			limit: 10,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getDiscussionThreads({ ...cursor, entityId: this.#id, sort: NEWEST_FIRST })
		});
	}

	async load(): Promise<void> {
		await Promise.all([
			this.#loadVolume(),
			this.#loadSerie(),
			this.#loadWanted(),
			this.list.more()
		]);
	}

	async #loadVolume(): Promise<void> {
		if (this.volume) return;
		const answer = await getDiscussion({ discussionId: this.#id });
		if (answer.error) return;
		this.volume = answer.data.volume;
		this.serie ??= answer.data.series;
	}

	/** The index knows what the opener may not: whether it is a manga, and its pages. */
	async #loadSerie(): Promise<void> {
		const [serie] = this.#pathName ? await findSeries([this.#pathName]) : [];
		this.serie = serie ?? this.serie;
	}

	async #loadWanted(): Promise<void> {
		if (!this.wantedId) return;
		const answer = await getThread({ threadId: this.wantedId });
		if (answer.error) showMissing(answer);
		else this.list.lead(answer.data);
	}

	follow = () => followPosts(this.list, ({ discussionId }) => discussionId === this.#id);
}
