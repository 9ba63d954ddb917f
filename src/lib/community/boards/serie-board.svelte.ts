import { getDiscussionThreads, getSerieDiscussion } from '#lib/core/api/community.ts';
import type { Thread } from '#lib/core/records.ts';
import { subscribeToPosts } from '#lib/comics/talk/posts.ts';
import { BY_REACTIONS, SortedList, type Order } from '../lists/sorted-list.svelte.ts';

/** Debounce delay for selecting several tags. */
const PAUSE_MS = 500;

const byDate = (direction: 'asc' | 'desc'): Order<Thread> => ({
	sort: { field: 'date', direction },
	valueOf: ({ createdAt }) => createdAt
});

const ORDERS = {
	most_recent: byDate('desc'),
	less_recent: byDate('asc'),
	most_appreciated: BY_REACTIONS
} satisfies Record<string, Order<Thread>>;

/** Posts on the board of a series. */
export class SerieBoard extends SortedList<Thread, keyof typeof ORDERS> {
	/** IDs of the selected tags. Posts with any of them are displayed. */
	tags = $state.raw<readonly string[]>([]);
	#discussionId = '';
	#timer: ReturnType<typeof setTimeout> | undefined;

	constructor(pathName: string) {
		super({
			orders: ORDERS,
			limit: 10,
			load: async (request) => {
				if (!this.#discussionId) {
					const board = await getSerieDiscussion(pathName);
					if (board.error) return board;
					this.#discussionId = board.data._id;
				}
				return getDiscussionThreads({
					...request,
					entityId: this.#discussionId,
					tagIds: this.tags.length > 0 ? [...this.tags] : undefined
				});
			}
		});
		subscribeToPosts(this, (post) => {
			if (post.discussionId !== this.#discussionId) return false;
			// Resets the filter, so that the user's new post is visible.
			if (this.tags.length > 0) this.markStale();
			this.tags = [];
			return true;
		});
	}

	toggleTag(id: string): void {
		this.tags = this.tags.includes(id) ? this.tags.filter((one) => one !== id) : [...this.tags, id];
		clearTimeout(this.#timer);
		this.#timer = setTimeout(() => void this.reload(), PAUSE_MS);
	}

	clearTags(): void {
		clearTimeout(this.#timer);
		this.tags = [];
		void this.reload();
	}
}
