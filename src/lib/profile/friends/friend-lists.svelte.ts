import { getFriendRequests, getFriends } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Cursor, Friend } from '#lib/core/records.ts';
import { friendshipWith, isOwn, cacheFriendships } from '../profiles.ts';

/** Friends of a user and, if this is the signed-in user, the received friend requests in a second tab. */
export class FriendLists {
	readonly friends: PagedList<Friend>;
	readonly requests: PagedList<Friend>;
	readonly isOwn: boolean;
	tab = $state<'friends' | 'requests'>('friends');

	constructor(username: string) {
		this.isOwn = isOwn({ username });
		this.friends = new PagedList<Friend>({
			load: cacheFriendships((cursor: Cursor) =>
				getFriends({ ...cursor, username, sort: { field: 'username', direction: 'asc' } })
			),
			sortValueOf: (friend) => friend.username
		});
		this.requests = new PagedList<Friend>({
			load: cacheFriendships(async () => {
				const response = await getFriendRequests();
				if (response.error) return response;
				const page = response.data.map((request): Friend => ({
					isFriend: 'pending_received',
					...request
				}));
				return { ...response, data: { page, totalItems: page.length } };
			})
		});
		// Both lists become stale, because an accepted request moves a user from one to the other.
		subscribeWeakly(this, 'friendship', () => {
			this.friends.markStale();
			this.requests.markStale();
		});
		void this.friends.more();
		if (this.isOwn) void this.requests.more();
	}

	/** Leaves out friends whom the user has just removed. */
	get shownFriends(): readonly Friend[] {
		const { items } = this.friends;
		return this.isOwn ? items.filter((friend) => friendshipWith(friend) !== 'not_friend') : items;
	}

	/** Leaves out requests that the user has just accepted or declined. */
	get shownRequests(): readonly Friend[] {
		return this.requests.items.filter((friend) => friendshipWith(friend) === 'pending_received');
	}
}
