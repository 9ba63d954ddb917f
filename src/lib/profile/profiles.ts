/** What is known of each user, by name, the same on every screen that shows them. */
import { fromStore, get } from 'svelte/store';
import { getReviews } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { getPublicUser, refreshUser } from '#lib/core/api/users.ts';
import { ownProfile } from '#lib/core/saving/own-profile.svelte.ts';
import type { Friend, FriendshipState, Page, PublicProfile } from '#lib/core/records.ts';
import { RecordCache } from '#lib/core/saving/record-cache.svelte.ts';
import { logged, user } from '#lib/core/stores.ts';

export const profiles = new RecordCache<PublicProfile>();
const me = fromStore(user);

/** What a closed profile no longer tells must not stay from when it did. */
const NOTHING_SHOWN: Partial<PublicProfile> = {
	bio: undefined,
	location: undefined,
	overview: undefined,
	activity: undefined,
	favoriteSeries: undefined,
	favoriteCharacters: undefined
};

export const isOwn = (person: { username?: string }) =>
	person.username !== undefined && person.username === me.current.username;

/** The profile as it is now, whenever its page was loaded. */
export function profileOf(loaded: PublicProfile): PublicProfile {
	if (!isOwn(loaded)) return profiles.get(loaded.username, loaded) as PublicProfile;
	const { overview, latestReviews } = profiles.get(loaded.username);
	const { current } = ownProfile;
	return {
		...loaded,
		...current,
		overview: { ...current.overview, ...overview },
		latestReviews
	};
}

/** How somebody from any list stands to the signed-in user now. */
export const friendshipWith = ({
	username,
	isFriend
}: {
	username: string;
	isFriend?: FriendshipState;
}): FriendshipState | undefined => profiles.get(username).isFriend ?? isFriend;

/** For a list that tells how its entries stand to the signed-in user: that counts everywhere. */
export const cacheFriendships =
	<Request>(load: (request: Request) => Promise<ApiResult<Page<Friend>>>) =>
	async (request: Request): Promise<ApiResult<Page<Friend>>> => {
		const requestedAt = performance.now();
		const answer = await load(request);
		if (answer.error) return answer;
		for (const { username, isFriend } of answer.data.page)
			if (username && isFriend) profiles.store(username, { isFriend }, requestedAt);
		return answer;
	};

/** Whether the signed-in user may see what a profile holds; a private one tells only that it is. */
export const mayView = (profile: PublicProfile) =>
	!profile.privateProfile || profile.isFriend === 'friend' || isOwn(profile);

/** Asks for a profile anew, without a name for the user's own; its latest reviews follow in their own time. */
export async function loadProfileOf(username?: string): Promise<ApiResult<PublicProfile>> {
	const requestedAt = performance.now();
	const own = username === undefined || isOwn({ username });
	const answer = await (own ? refreshUser() : getPublicUser(username));
	if (answer.error) return answer;
	const profile: PublicProfile = answer.data;
	const isOpen = own || mayView(profile);
	if (!own) {
		const hidden = isOpen ? NOTHING_SHOWN : { ...NOTHING_SHOWN, latestReviews: [] };
		// A guest stands to nobody in any way that would hold after the sign-in.
		const isFriend = get(logged) ? profile.isFriend : undefined;
		profiles.store(profile.username, { ...hidden, ...profile, isFriend }, requestedAt);
	}
	if (isOpen) void askReviews(profile.username, own ? {} : profile.overview);
	return answer;
}

/** The other figures of one's own profile are those of `user`. */
async function askReviews(username: string, overview: PublicProfile['overview']): Promise<void> {
	const requestedAt = performance.now();
	const { data, error } = await getReviews({
		sort: { field: 'date', direction: 'desc' },
		username
	});
	if (error) return;
	const counted = { ...overview, reviews: data.totalItems };
	profiles.store(username, { overview: counted, latestReviews: data.page }, requestedAt);
}
