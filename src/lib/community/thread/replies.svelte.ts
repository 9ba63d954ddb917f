import { untrack } from 'svelte';
import { get } from 'svelte/store';
import { getSubthreads } from '#lib/core/api/community.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { posts } from '#lib/core/saving/cached-records.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Thread } from '#lib/core/records.ts';
import type { Writing } from '../write/writing.svelte.ts';

const OLDEST_FIRST = { field: 'createdAt', direction: 'asc' } as const;
/**
 * If more replies than this are missing before a new or linked one, it is moved to the top, because
 * loading and rendering thousands of replies would block the app.
 */
const MOST_MISSING = 100;

/** Replies of a thread, oldest first. */
export class Replies extends PagedList<Thread> {
	readonly #threadId: string;

	constructor(threadId: string, limit: number) {
		super({
			limit,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getSubthreads({ ...cursor, sort: OLDEST_FIRST, filter: { threadId } })
		});
		this.#threadId = threadId;
		subscribeWeakly(this, 'post', ({ post, change }) => {
			if (post.thread !== threadId) return;
			if (change === 'deleted') this.remove(post._id);
			else if (change === 'created') this.lengthen();
		});
	}

	/**
	 * Loads and displays replies that the user sends with `writing`. Call it while the component that
	 * displays the list initialises.
	 */
	follow(writing: Writing): void {
		const threadId = this.#threadId;
		// Updates the thread's counter, because other users may have replied since it was loaded.
		$effect(() => {
			const { ready, loading, totalItems: totalSubthreads } = this;
			if (!ready || loading) return;
			untrack(() => posts.store(threadId, { totalSubthreads }, performance.now()));
		});
		$effect(() => {
			const { sent } = writing;
			if (sent?.thread === threadId) untrack(() => void this.#showSent(sent));
		});
	}

	async #showSent(reply: Thread): Promise<void> {
		if (!(await this.loadUntil(reply._id, MOST_MISSING))) this.pin(reply);
	}

	/** Displays the reply to scroll to, and tells the user if it was deleted. */
	async showReply(subthreadId: string): Promise<void> {
		if (await this.loadUntil(subthreadId, MOST_MISSING)) return;
		const filter = { threadId: this.#threadId, subthreadId };
		const { data, error } = await getSubthreads({ filter });
		if (error) showGenericError();
		else if (data.page[0]) this.pin(data.page[0]);
		else showNotice(get(t)('ctx.discussion.gone'));
	}
}
