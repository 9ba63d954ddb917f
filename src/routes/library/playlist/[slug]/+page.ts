import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { routes } from '#lib/core/routes.ts';
import { logged } from '#lib/core/stores.ts';

/** Shared links lead to this page. Guests have no library, so they see the public playlist page. */
export async function load({ parent, params }) {
	await parent();
	if (!get(logged)) redirect(307, routes.playlist(params.slug));
}
