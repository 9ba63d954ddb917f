import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { logged, skipServerLogout } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';

export async function load({ parent }) {
	await parent();
	skipServerLogout.set(false);
	if (get(logged)) redirect(303, routes.home());
}
