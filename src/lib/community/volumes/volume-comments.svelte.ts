import { getDiscussion, getDiscussionThreads, getThread } from '#lib/core/api/community.ts';
import { showMissing } from '#lib/core/notice.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { discussions } from '#lib/core/saving/cached-records.ts';
import type { Discussion, PageState, Serie, SerieSummary, Thread } from '#lib/core/records.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { followPosts } from '#lib/comics/talk/posts.ts';
import type { Talk } from '../lists/message-place.ts';
import { Writing } from '../write/writing.svelte.ts';

const NEWEST_FIRST = { field: 'date', direction: 'desc' } as const;

type Target = Pick<PageState, 'showPopupDiscussion' | 'popupCommentToVolumeData'>;

/** Whoever opens a discussion knows its id, or a comment in it. */
export const discussionIn = ({ showPopupDiscussion: id, popupCommentToVolumeData }: Target) =>
	typeof id === 'string' ? id : (popupCommentToVolumeData?.discussionId ?? '');

/** The comments on one volume. */
export class VolumeComments implements Talk {
	place: Talk['place'];
	readonly list: PagedList<Thread>;
	readonly writing: Writing;
	/** The comment that somebody was led to; it stands first. */
	wantedId?: string;
	readonly #id: string;
	readonly #pathName?: string;
	/** The index knows what the discussion may not: whether it is a manga, and its pages. */
	#serie = $state.raw<Serie>();

	constructor(target: Target) {
		this.wantedId = target.popupCommentToVolumeData?.commentId;
		this.#id = discussionIn(target);
		this.#pathName = target.popupCommentToVolumeData?.pathName;
		this.writing = new Writing(this.#id, () => ({ discussionId: this.#id }));
		this.list = new PagedList({
			limit: 10,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getDiscussionThreads({ ...cursor, entityId: this.#id, sort: NEWEST_FIRST })
		});
		followPosts(this.list, ({ discussionId }) => discussionId === this.#id);
	}

	/** Whoever opens them may have told of it already. */
	get discussion(): Partial<Discussion> {
		return discussions.get(this.#id);
	}

	get serie(): (SerieSummary & Partial<Pick<Serie, 'category' | 'loadMode'>>) | undefined {
		return this.#serie ?? this.discussion.series;
	}

	get cover(): string | undefined {
		const { volume, coverImage } = this.discussion;
		return volume?.coverImage ?? coverImage ?? this.serie?.coverImage;
	}

	/** What the series comes out in. */
	get unit(): 'chapter' | 'volume' {
		return this.serie?.loadMode ?? 'volume';
	}

	async load(): Promise<void> {
		await Promise.all([this.#loadSerie(), this.#loadWanted(), this.list.more()]);
	}

	async #loadSerie(): Promise<void> {
		const asking = getDiscussion({ discussionId: this.#id });
		if (!this.#pathName && !this.discussion.series) await asking;
		const pathName = this.#pathName ?? this.discussion.series?.pathName;
		if (pathName) [this.#serie] = await findSeries([pathName]);
	}

	async #loadWanted(): Promise<void> {
		if (!this.wantedId) return;
		const answer = await getThread({ threadId: this.wantedId });
		if (answer.error) showMissing(answer);
		else this.list.lead(answer.data);
	}
}
