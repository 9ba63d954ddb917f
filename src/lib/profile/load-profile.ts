import { error } from '@sveltejs/kit';
import { get } from 'svelte/store';
import type { PublicProfile } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { requestProfile, profileOf, profiles } from './profiles.ts';

/**
 * Returns a user's profile, by default that of the signed-in user. A cached profile is returned at once
 * and refreshed in the background.
 */
export async function loadProfile(username = get(user).username): Promise<PublicProfile> {
	const request = requestProfile(username);
	const cached = username === get(user).username ? get(user) : profiles.get(username ?? '');
	if (cached._id) return cached as PublicProfile;
	const response = await request;
	if (response.error) {
		// Retrying doesn't help if the user doesn't exist (404).
		error(response.statusCode === 404 ? 404 : 400, 'get user failed', { from: 'user' });
	}
	return profileOf(response.data);
}
