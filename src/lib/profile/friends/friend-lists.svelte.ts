import { getFriendRequests, getFriends } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Cursor, Friend } from '#lib/core/records.ts';
import { friendshipWith, isOwn, cacheFriendships } from '../profiles.ts';

/** Somebody's friends and, where that is the signed-in user, who would like to be one. */
export class FriendLists {
	readonly friends: PagedList<Friend>;
	readonly requests: PagedList<Friend>;
	readonly isOwn: boolean;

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
				const answer = await getFriendRequests();
				if (answer.error) return answer;
				const page = answer.data.map((request): Friend => ({
					isFriend: 'pending_received',
					...request
				}));
				return { ...answer, data: { page, totalItems: page.length } };
			})
		});
		// A request that was accepted makes a friend, in another list.
		subscribeWeakly(this, 'friendship', () => {
			this.friends.markStale();
			this.requests.markStale();
		});
		void this.friends.more();
		if (this.isOwn) void this.requests.more();
	}

	/** Without those whom the user has just parted from. */
	get shownFriends(): readonly Friend[] {
		const { items } = this.friends;
		return this.isOwn ? items.filter((friend) => friendshipWith(friend) !== 'not_friend') : items;
	}

	/** Without those who have just been answered. */
	get shownRequests(): readonly Friend[] {
		return this.requests.items.filter((friend) => friendshipWith(friend) === 'pending_received');
	}
}
