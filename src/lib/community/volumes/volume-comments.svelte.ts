import { createContext } from 'svelte';
import { getDiscussion, getDiscussionThreads, getThread } from '#lib/core/api/community.ts';
import { showMissing } from '#lib/core/notice.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { discussions } from '#lib/core/saving/cached-records.ts';
import type { Discussion, PageState, Serie, SerieSummary, Thread } from '#lib/core/records.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { subscribeToPosts } from '#lib/comics/talk/posts.ts';
import type { Talk } from '../lists/message-scroll.ts';
import { Replies } from '../thread/replies.svelte.ts';
import { Writing } from '../write/writing.svelte.ts';

const NEWEST_FIRST = { field: 'date', direction: 'desc' } as const;
export const REPLIES_PAGE = 5;

type Target = Pick<PageState, 'showPopupDiscussion' | 'popupCommentToVolumeData'>;

/** Returns the ID of the open discussion, which the page state contains directly or with a comment. */
export const discussionIn = ({ showPopupDiscussion: id, popupCommentToVolumeData }: Target) =>
	typeof id === 'string' ? id : (popupCommentToVolumeData?.discussionId ?? '');

/** Comments on a volume, as displayed in the popup. */
export class VolumeComments implements Talk {
	position: Talk['position'];
	readonly list: PagedList<Thread>;
	readonly writing: Writing;
	/** ID of the comment to scroll to, which is moved to the top. */
	targetId?: string;
	readonly #id: string;
	readonly #pathName?: string;
	readonly #replies: Record<string, Replies> = {};
	/** Record from the local index, which contains the category and page layout. */
	#serie = $state.raw<Serie>();

	constructor(target: Target) {
		this.targetId = target.popupCommentToVolumeData?.commentId;
		this.#id = discussionIn(target);
		this.#pathName = target.popupCommentToVolumeData?.pathName;
		this.writing = new Writing(this.#id, () => ({ discussionId: this.#id }));
		this.list = new PagedList({
			limit: 10,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getDiscussionThreads({ ...cursor, entityId: this.#id, sort: NEWEST_FIRST })
		});
		subscribeToPosts(this.list, ({ discussionId }) => discussionId === this.#id);
	}

	/** Uses the cached record of a list until the discussion is loaded. */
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

	/** Whether the series is published in chapters or volumes, for the texts. */
	get unit(): 'chapter' | 'volume' {
		return this.serie?.loadMode ?? 'volume';
	}

	/** Returns the replies to a comment, which are still open when the user returns from another page. */
	repliesTo(commentId: string): Replies {
		return (this.#replies[commentId] ??= new Replies(commentId, REPLIES_PAGE));
	}

	async load(): Promise<void> {
		await Promise.all([this.#loadSerie(), this.#loadTarget(), this.list.more()]);
	}

	async #loadSerie(): Promise<void> {
		const asking = getDiscussion({ discussionId: this.#id });
		if (!this.#pathName && !this.discussion.series) await asking;
		const pathName = this.#pathName ?? this.discussion.series?.pathName;
		if (pathName) [this.#serie] = await findSeries([pathName]);
	}

	async #loadTarget(): Promise<void> {
		if (!this.targetId) return;
		const answer = await getThread({ threadId: this.targetId });
		if (answer.error) showMissing(answer);
		else this.list.pin(answer.data);
	}
}

export const [getVolumeComments, provideVolumeComments] = createContext<VolumeComments>();
