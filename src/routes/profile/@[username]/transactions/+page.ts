import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { membersOnly } from '#lib/core/history/members-only.ts';
import { routes } from '#lib/core/routes.ts';
import { user } from '#lib/core/stores.ts';

export async function load({ parent, params, url }) {
	await parent();
	membersOnly(url);
	// Purchases are private: other users' URLs redirect to their profile.
	if (params.username !== get(user).username) redirect(307, routes.profile(params.username));
}
