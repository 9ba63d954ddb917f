import { getReviews } from '#lib/core/api/community.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import type { Review, Sort } from '#lib/core/records.ts';
import { BY_REACTIONS, SortedList, type Order } from '../lists/sorted-list.svelte.ts';

const byVote = (direction: Sort['direction']): Order<Review> => ({
	sort: { field: 'vote', direction },
	valueOf: ({ vote }) => vote
});

const ORDERS = {
	most_recent: {
		sort: { field: 'date', direction: 'desc' },
		valueOf: ({ createdAt }) => createdAt
	},
	desc_vote: byVote('desc'),
	asc_vote: byVote('asc'),
	most_popular: BY_REACTIONS
} satisfies Record<string, Order<Review>>;

/** Reviews of one series or of all series. */
export class ReviewList extends SortedList<Review, keyof typeof ORDERS> {
	constructor(
		pathName?: string,
		{
			sortName = 'most_recent',
			shows = () => true
		}: { sortName?: keyof typeof ORDERS; shows?: (review: Review) => boolean } = {}
	) {
		super({
			orders: ORDERS,
			limit: 10,
			shows,
			load: (request) => getReviews({ ...request, entityId: pathName })
		});
		this.sortName = sortName;
		subscribeWeakly(this, 'review', (change) => {
			const isHere = this.items.some(({ _id }) => _id === change.reviewId);
			if (!change.review) this.remove(change.reviewId);
			if (!change.review?.text || isHere) return;
			// Sorts by date, so that the user's new review is visible.
			if (pathName === change.pathName) this.sortName = 'most_recent';
			if (!pathName || pathName === change.pathName) this.markStale();
		});
	}
}
