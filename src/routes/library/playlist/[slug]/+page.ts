import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { routes } from '#lib/core/routes.ts';
import { logged } from '#lib/core/stores.ts';

/** Shared links lead here; guests have no library, but may see the playlist. */
export async function load({ parent, params }) {
	await parent();
	if (!get(logged)) redirect(307, routes.playlist(params.slug));
}
