import { keepUp } from '#lib/core/changes.ts';
import type { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Thread } from '#lib/core/records.ts';

/**
 * Keeps a list of posts, or of comments, as the user's writing leaves it, wherever that happens:
 * `onMount(() => followPosts(list, …))`. New ones come to its top if it `holds` them.
 */
export const followPosts = (
	list: PagedList<Thread>,
	holds: (post: Thread) => boolean = () => false
): (() => void) =>
	keepUp(list, 'post', ({ post, change }) => {
		const thread = list.items.find(({ _id }) => _id === post.thread);
		if (thread && change !== 'changed') {
			const totalSubthreads = thread.totalSubthreads + (change === 'created' ? 1 : -1);
			list.replace({ ...thread, totalSubthreads: Math.max(0, totalSubthreads) });
		}
		if (change === 'deleted') list.remove(post._id);
		else if (change === 'changed') list.replace(post);
		else if (!post.thread && holds(post)) list.prepend(post);
	});
