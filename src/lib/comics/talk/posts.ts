/** What becomes of posts, of comments on volumes, and of the answers to both; and who lists them. */
import { convert } from '#lib/core/api/answers.ts';
import { getSubthreads, getThread } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { listen, tell } from '#lib/core/saving/changes.ts';
import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { count, discussions, postNow, posts, serieCounts } from '#lib/core/saving/records-now.ts';
import type { Thread } from '#lib/core/records.ts';

/** Their ids: steps in the history may lead to them, and what is known of them is no longer true. */
const deleted = new Set<string>();
export const isDeleted = (id: string) => deleted.has(id);

/** Loads the current version of a post: another device may have changed it. */
export function askPost(post: Thread): Promise<ApiResult<Thread>> {
	const { _id, thread: threadId } = post;
	const loading: Promise<ApiResult<unknown>> = threadId
		? getSubthreads({ filter: { threadId, subthreadId: _id } })
		: getThread({ threadId: _id });
	return convert(loading, () => postNow(post));
}

const ENTRIES = { created: 1, changed: 0, deleted: -1 };

/** Shows it everywhere, once the service has it. `news` is what of it is new. */
export function tellPost(
	post: Thread,
	change: keyof typeof ENTRIES,
	news: Partial<Thread> = post
): void {
	const { thread, discussionId, seriesPathName, totalSubthreads } = post;
	if (change === 'deleted') deleted.add(post._id);
	posts.learn(post._id, news, performance.now());
	const entries = ENTRIES[change];
	if (thread) count(posts, thread, 'totalSubthreads', entries);
	else if (seriesPathName) count(serieCounts, seriesPathName, 'comments', entries);
	// A comment goes with its answers.
	if (discussionId) count(discussions, discussionId, 'comments', entries * (1 + totalSubthreads));
	tell('post', { post, change });
}

/** Keeps a list true, from its constructor. New posts come to its top if it `holds` them. */
export const followPosts = (list: PagedList<Thread>, holds: (post: Thread) => boolean) =>
	listen(list, 'post', ({ post, change }) => {
		if (change === 'deleted') list.remove(post._id);
		else if (change === 'created' && !post.thread && holds(post)) list.prepend(post);
	});
