/** Shared cache of profiles by username, so that all screens display the same data. */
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

/** Fields that the service omits when a profile becomes private. Their cached values must be removed. */
const HIDDEN_FIELDS: Partial<PublicProfile> = {
	bio: undefined,
	location: undefined,
	overview: undefined,
	activity: undefined,
	favoriteSeries: undefined,
	favoriteCharacters: undefined
};

export const isOwn = (person: { username?: string }) =>
	person.username !== undefined && person.username === me.current.username;

/** Returns the cached profile, which may be newer than the loaded one. */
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

/** Returns the cached friendship with the signed-in user, otherwise that of the given record. */
export const friendshipWith = ({
	username,
	isFriend
}: {
	username: string;
	isFriend?: FriendshipState;
}): FriendshipState | undefined => profiles.get(username).isFriend ?? isFriend;

/** Wraps a request for a list of users, and caches their friendships with the signed-in user. */
export const cacheFriendships =
	<Request>(load: (request: Request) => Promise<ApiResult<Page<Friend>>>) =>
	async (request: Request): Promise<ApiResult<Page<Friend>>> => {
		const requestedAt = performance.now();
		const response = await load(request);
		if (response.error) return response;
		for (const { username, isFriend } of response.data.page)
			if (username && isFriend) profiles.store(username, { isFriend }, requestedAt);
		return response;
	};

export const mayView = (profile: PublicProfile) =>
	!profile.privateProfile || profile.isFriend === 'friend' || isOwn(profile);

/**
 * Loads a profile into the cache, by default the user's own. The latest reviews follow in a second
 * request.
 */
export async function requestProfile(username?: string): Promise<ApiResult<PublicProfile>> {
	const requestedAt = performance.now();
	const own = username === undefined || isOwn({ username });
	const response = await (own ? refreshUser() : getPublicUser(username));
	if (response.error) return response;
	const profile: PublicProfile = response.data;
	const isOpen = own || mayView(profile);
	if (!own) {
		const hidden = isOpen ? HIDDEN_FIELDS : { ...HIDDEN_FIELDS, latestReviews: [] };
		// A friendship loaded for a guest would be wrong after they sign in.
		const isFriend = get(logged) ? profile.isFriend : undefined;
		profiles.store(profile.username, { ...hidden, ...profile, isFriend }, requestedAt);
	}
	if (isOpen) void requestReviews(profile.username, own ? {} : profile.overview);
	return response;
}

/** `overview` is empty for the user's own profile, whose other statistics are in the `user` store. */
async function requestReviews(
	username: string,
	overview: PublicProfile['overview']
): Promise<void> {
	const requestedAt = performance.now();
	const { data, error } = await getReviews({
		sort: { field: 'date', direction: 'desc' },
		username
	});
	if (error) return;
	const counted = { ...overview, reviews: data.totalItems };
	profiles.store(username, { overview: counted, latestReviews: data.page }, requestedAt);
}
