import { error } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { getReviews } from '#lib/core/api/community.ts';
import { getPublicUser, getUser } from '#lib/core/api/users.ts';
import type { PublicProfile } from '#lib/core/records.ts';
import { logged, profileUser, user } from '#lib/core/stores.ts';

let latest = 0;

/**
 * The user of that name, or the signed-in one. `profileUser` holds the same record and is renewed by
 * each call: between the pages of one profile nobody waits for what is known already, and the latest
 * reviews follow in their own time.
 */
export async function loadProfile(username = get(user).username): Promise<PublicProfile> {
	const shown = get(profileUser);
	const reading = readProfile(username);
	if (shown.username && shown.username === username) return shown as PublicProfile;
	return (await reading) ?? error(400, 'get user failed', { from: 'user' });
}

async function readProfile(username?: string): Promise<PublicProfile | undefined> {
	const request = ++latest;
	const session = get(logged);
	const show = (profile: PublicProfile) => {
		if (request === latest && get(logged) === session) profileUser.set(profile);
	};

	const isOwn = username === undefined || username === get(user).username;
	const answer = await (isOwn ? getUser() : getPublicUser(username));
	if (answer.error) return undefined;
	const profile: PublicProfile = answer.data;
	if (profile.privateProfile && profile.isFriend !== 'friend') {
		const closed = { ...profile, overview: {}, latestReviews: [] };
		show(closed);
		return closed;
	}

	// What is known of the reviews stays until the new ones are there.
	const { username: shown, latestReviews } = get(profileUser);
	show(shown === profile.username ? { ...profile, latestReviews } : profile);
	void addReviews(profile, show);
	return profile;
}

async function addReviews(profile: PublicProfile, show: (profile: PublicProfile) => void) {
	const { data, error } = await getReviews({
		sort: { field: 'date', direction: 'desc' },
		username: profile.username
	});
	if (error) return;
	const overview = { ...profile.overview, reviews: data.totalItems };
	show({ ...profile, overview, latestReviews: data.page });
}
