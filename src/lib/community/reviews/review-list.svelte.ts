import { withReactions } from '#lib/comics/talk/reactions/reactions.ts';
import { getReviews } from '#lib/core/api/community.ts';
import { onChange } from '#lib/core/changes.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Review, Sort } from '#lib/core/records.ts';

interface ReviewSort {
	sort: Sort;
	valueOf: (review: Review) => string | number;
}

const byVote = (direction: Sort['direction']): ReviewSort => ({
	sort: { field: 'vote', direction },
	valueOf: ({ vote }) => vote
});

const SORTS = {
	most_recent: {
		sort: { field: 'date', direction: 'desc' },
		valueOf: ({ createdAt }) => createdAt
	},
	desc_vote: byVote('desc'),
	asc_vote: byVote('asc'),
	most_popular: {
		sort: { field: 'reactions', direction: 'desc' },
		valueOf: (review) => withReactions(review).reactions.total
	}
} satisfies Record<string, ReviewSort>;

type SortName = keyof typeof SORTS;
export const REVIEW_SORTS = Object.keys(SORTS) as SortName[];

/** The reviews of one series, or of all of them. */
export class ReviewList extends PagedList<Review> {
	sortName = $state<SortName>('most_recent');
	readonly #pathName?: string;

	constructor(pathName?: string) {
		super({
			limit: 10,
			// Without its series a review cannot be shown: the list leaves it out.
			idOf: ({ _id, series }) => series.pathName && _id,
			load: (cursor) =>
				getReviews({ ...cursor, sort: SORTS[this.sortName].sort, entityId: pathName }),
			sortValueOf: (review) => SORTS[this.sortName].valueOf(review)
		});
		this.#pathName = pathName;
	}

	sortBy(name: SortName): void {
		this.sortName = name;
		void this.reload();
	}

	/** Lets go of reviews that are deleted, and asks for those that are written, until it is stopped. */
	follow = () =>
		onChange('review', ({ pathName, reviewId, review }) => {
			const isHere = this.items.some(({ _id }) => _id === reviewId);
			if (!review) this.remove(reviewId);
			else if (review.text && !isHere && pathName === (this.#pathName ?? pathName)) {
				void this.refresh();
			}
		});
}
