import { membersOnly } from '#lib/core/history/members-only.ts';
import { loadProfile } from '#lib/profile/load-profile.ts';

export async function load({ params, parent, url }) {
	await parent();
	if (!params.username) membersOnly(url);
	return { user: await loadProfile(params.username) };
}
