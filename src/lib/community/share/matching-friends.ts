import type { UserSummary } from '#lib/core/records.ts';

export interface MatchingFriend<Friend> {
	friend: Friend;
	/** The name, cut where the typed text begins and ends. */
	parts: [before: string, match: string, after: string];
}

/** The friends whose name holds the text, whatever its case, without those picked already. */
export function matchingFriends<Friend extends Pick<UserSummary, 'username'>>(
	friends: readonly Friend[],
	picked: readonly Friend[],
	text: string
): MatchingFriend<Friend>[] {
	const names = new Set(picked.map(({ username }) => username));
	return friends.flatMap((friend) => {
		const { username } = friend;
		const start = username.toLowerCase().indexOf(text.toLowerCase());
		if (start < 0 || names.has(username)) return [];
		const end = start + text.length;
		const parts = [username.slice(0, start), username.slice(start, end), username.slice(end)];
		return [{ friend, parts: parts as [string, string, string] }];
	});
}
