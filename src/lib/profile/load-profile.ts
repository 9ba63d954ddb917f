import { error } from '@sveltejs/kit';
import { get } from 'svelte/store';
import type { PublicProfile } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { loadProfileOf, profileOf, profiles } from './profiles.ts';

/**
 * The user of that name, or the signed-in one. Nobody waits for what is known already: it is asked
 * for anew, and `profileOf` tells what has come.
 */
export async function loadProfile(username = get(user).username): Promise<PublicProfile> {
	const asking = loadProfileOf(username);
	const known = username === get(user).username ? get(user) : profiles.get(username ?? '');
	if (known._id) return known as PublicProfile;
	const answer = await asking;
	if (answer.error) {
		// Where nobody has that name, trying again doesn't help.
		error(answer.statusCode === 404 ? 404 : 400, 'get user failed', { from: 'user' });
	}
	return profileOf(answer.data);
}
