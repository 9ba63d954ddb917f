import { loadProfile } from '#lib/profile/load-profile.ts';

export async function load({ parent, url }) {
	await parent();
	const username = url.searchParams.get('user');
	return { owner: username ? await loadProfile(username) : undefined };
}
