import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { membersOnly } from '#lib/core/history/members-only.ts';
import { routes } from '#lib/core/routes.ts';
import { user } from '#lib/core/stores.ts';

export async function load({ parent, params, url }) {
	await parent();
	membersOnly(url);
	// Nobody sees what others have bought, nor their own purchases under another name.
	if (params.username !== get(user).username) redirect(307, routes.profile(params.username));
}
