import { getThread } from '#lib/core/api/community.ts';
import { GENERAL_BOARD } from '#lib/core/config.ts';
import { showMissing } from '#lib/core/notice.ts';
import { posts } from '#lib/core/saving/cached-records.ts';
import type { Serie, Thread, ThreadTarget } from '#lib/core/records.ts';
import { isDeleted } from '#lib/comics/talk/posts.ts';
import { findSeries } from '#lib/comics/series-index/series-index.ts';
import { Replies } from './replies.svelte.ts';
import type { Talk } from '../lists/message-scroll.ts';
import { Writing } from '../write/writing.svelte.ts';

const PAGE = 20;

/** Board post with its replies, as displayed in its popup. */
export class BoardThread implements Talk {
	position: Talk['position'];
	/** ID of the reply to scroll to. */
	targetId?: string;
	/** Series whose board contains the post; undefined for the general board. */
	serie = $state.raw<Serie>();
	failed = $state(false);
	readonly replies: Replies;
	readonly writing: Writing;
	readonly #target: ThreadTarget;
	readonly #wasDeleted: boolean;

	constructor(target: ThreadTarget) {
		const { threadId, discussion } = target;
		this.#target = target;
		this.targetId = target.subthreadId;
		this.#wasDeleted = isDeleted(threadId);
		this.writing = new Writing(threadId, () => ({
			threadId,
			discussionId: this.post?.discussionId ?? discussion._id ?? discussion.discussionId ?? ''
		}));
		this.replies = new Replies(threadId, PAGE);
		this.replies.follow(this.writing);
	}

	/** Uses the cached record of a list until the post is loaded. */
	get post(): Thread | undefined {
		const known = posts.get(this.#target.threadId);
		return known._id && !this.#wasDeleted ? (known as Thread) : undefined;
	}

	get isGeneral(): boolean {
		return this.#target.pathName === GENERAL_BOARD;
	}

	/** Returns false if the post was deleted, after telling the user. */
	async load(): Promise<boolean> {
		this.failed = false;
		void this.#loadSerie();
		// The post may have been deleted on another page before the user came back.
		if (!this.post || isDeleted(this.#target.threadId)) {
			const response = await getThread(this.#target);
			if (response.statusCode === 404) {
				showMissing(response);
				return false;
			}
			this.failed = response.error;
		} else {
			// Updates the known post, which is displayed meanwhile.
			void getThread(this.#target);
		}
		if (this.targetId) await this.replies.showReply(this.targetId);
		return true;
	}

	async #loadSerie(): Promise<void> {
		if (!this.isGeneral && !this.serie) {
			[this.serie] = await findSeries([this.#target.pathName]);
		}
	}
}
