/** Loads posts, comments on volumes and their replies, and keeps lists of them up to date. */
import { convert } from '#lib/core/api/responses.ts';
import { getSubthreads, getThread } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { subscribeWeakly, emit } from '#lib/core/saving/events.ts';
import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import {
	adjustCount,
	discussions,
	cachedPost,
	posts,
	serieCounts
} from '#lib/core/saving/cached-records.ts';
import type { Thread } from '#lib/core/records.ts';

/**
 * IDs of deleted posts. History entries may still refer to them, and their cached records are outdated.
 */
const deleted = new Set<string>();
export const isDeleted = (id: string) => deleted.has(id);

/** Loads the current version of a post: another device may have changed it. */
export function loadPost(post: Thread): Promise<ApiResult<Thread>> {
	const { _id, thread: threadId } = post;
	const loading: Promise<ApiResult<unknown>> = threadId
		? getSubthreads({ filter: { threadId, subthreadId: _id } })
		: getThread({ threadId: _id });
	return convert(loading, () => cachedPost(post));
}

const ENTRIES = { created: 1, changed: 0, deleted: -1 };

/** Updates the cached post and notifies lists. `news` only needs the changed fields. */
export function emitPostChange(
	post: Thread,
	change: keyof typeof ENTRIES,
	news: Partial<Thread> = post
): void {
	const { thread, discussionId, seriesPathName, totalSubthreads } = post;
	if (change === 'deleted') deleted.add(post._id);
	posts.store(post._id, news, performance.now());
	const entries = ENTRIES[change];
	if (thread) adjustCount(posts, thread, 'totalSubthreads', entries);
	else if (seriesPathName) adjustCount(serieCounts, seriesPathName, 'comments', entries);
	// Deleting a comment also deletes its replies.
	if (discussionId)
		adjustCount(discussions, discussionId, 'comments', entries * (1 + totalSubthreads));
	if (discussionId && change === 'created') addMember(discussionId, post.user?._id ?? '');
	emit('post', { post, change });
}

/** Adds the author of a first comment to the cached discussion. */
const addMember = (discussionId: string, userId: string) =>
	discussions
		.show(discussionId, 'members', (members = []) =>
			// Members can be user IDs or records that contain them.
			JSON.stringify(members).includes(userId) ? members : [...members, userId]
		)
		.confirm();

/**
 * Keeps a list of posts up to date; call it in the list's constructor. New posts for which `holds`
 * returns true are added at the top.
 */
export const subscribeToPosts = (list: PagedList<Thread>, holds: (post: Thread) => boolean) =>
	subscribeWeakly(list, 'post', ({ post, change }) => {
		if (change === 'deleted') list.remove(post._id);
		else if (change === 'created' && !post.thread && holds(post)) list.prepend(post);
	});
