/*
 * Lists either the comments or the reviews of a user in one paged list. `#load` reads the tab,
 * search and order at the moment of a request, writes them to the address and calls the matching
 * service function. `orderInAddress` turns the stored field and direction back into a sort order
 * when the page is opened again.
 */
import { cachedReactions } from '#lib/comics/talk/reactions/reactions.ts';
import { getUserComments, getUserReviews } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import type { Cursor, Review, SerieComment, Sort } from '#lib/core/records.ts';

export type ContributionKind = 'comments' | 'reviews';
type Contribution = SerieComment | Review;

/** Sort orders. The first one is the default. */
export const ORDERS = {
	most_recent: { field: 'createdAt', direction: 'desc' },
	least_recent: { field: 'createdAt', direction: 'asc' },
	most_popular: { field: 'reactions', direction: 'desc' }
} satisfies Record<string, Sort>;
export type ContributionOrder = keyof typeof ORDERS;

/** Comments and reviews of a user. Tab, search and sort order are stored in the page's address. */
export class Contributions {
	kind = $state.raw<ContributionKind>(getQueryParam('tab') === 'reviews' ? 'reviews' : 'comments');
	text = $state('');
	order = $state<ContributionOrder>('most_recent');
	readonly list: PagedList<Contribution>;
	/** Search and sort order from the page's address. Switching tabs resets to them. */
	readonly #initial = { text: getQueryParam('text') ?? '', order: orderInAddress() };

	constructor(username: string) {
		// Replaces the defaults of `text` and `order` by those from the address. They were read
		// once, so later searches don't change what `show` resets to.
		Object.assign(this, this.#initial);
		this.list = new PagedList<Contribution>({
			// Has to yield the value that the current order sorts by: the total of the cached
			// reactions for `most_popular`, otherwise the creation date.
			sortValueOf: (item) =>
				this.order === 'most_popular' ? cachedReactions(item).reactions.total : item.createdAt,
			load: (cursor) => this.#load({ username, ...cursor })
		});
		subscribeWeakly(this, 'review', ({ reviewId, review }) => {
			// A changed review may belong elsewhere in the order or no longer match the search, so
			// the list is marked as stale. Without a `review` it was deleted, and its entry is
			// removed.
			if (review) this.list.markStale();
			else this.list.remove(reviewId);
		});
	}

	show(kind: ContributionKind): void {
		// The new tab and the reset filters must be in place before `more` runs, because `#load`
		// reads them from this object.
		Object.assign(this, { kind, ...this.#initial });
		this.list.clear();
		void this.list.more();
	}

	#load(request: Cursor & { username: string }) {
		const { kind } = this;
		const text = this.text.trim();
		const sort = ORDERS[this.order];
		syncQueryParams(
			{ tab: kind, sortBy: sort.field, direction: sort.direction, text },
			{ sortBy: 'createdAt', direction: 'desc' }
		);
		// Text of spaces only was trimmed to nothing, so it doesn't filter.
		const filter = text ? { text } : {};
		return kind === 'reviews'
			? getUserReviews({ ...request, sort, filter })
			: getUserComments({ ...request, sort, filter });
	}
}

function orderInAddress(): ContributionOrder {
	// Tested first, so that sorting by reactions wins whatever the direction is. Unknown values
	// lead to the default order.
	if (getQueryParam('sortBy') === 'reactions') return 'most_popular';
	return getQueryParam('direction') === 'asc' ? 'least_recent' : 'most_recent';
}
