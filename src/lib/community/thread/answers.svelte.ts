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

/** The answers of one thread, oldest first, for the component that shows them. */
export class Answers extends PagedList<Thread> {
	/** `writing` is where the user answers; they are led to what they have written. */
	constructor(threadId: string, limit: number, writing?: Writing) {
		super({
			limit,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) => getSubthreads({ ...cursor, sort: OLDEST_FIRST, filter: { threadId } })
		});
		subscribeWeakly(this, 'post', ({ post, change }) => {
			if (post.thread !== threadId) return;
			if (change === 'deleted') this.remove(post._id);
			else if (change === 'created') this.lengthen();
		});
		// Others may have answered since the thread was read.
		$effect(() => {
			const { ready, loading, totalItems: totalSubthreads } = this;
			if (!ready || loading) return;
			untrack(() => posts.store(threadId, { totalSubthreads }, performance.now()));
		});
		$effect(() => {
			const sent = writing?.sent;
			if (sent?.thread === threadId) untrack(() => void this.reach(sent._id));
		});
	}

	/** Shows an answer that somebody is led to, among those before it, or says that it is gone. */
	async leadTo(id: string): Promise<void> {
		if (await this.reach(id)) return;
		if (this.error) showGenericError();
		else showNotice(get(t)('ctx.discussion.gone'));
	}
}
