import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { logged, skipServerLogout } from '#lib/core/stores.ts';

export async function load({ parent }) {
	await parent();
	skipServerLogout.set(false);
	if (get(logged)) redirect(303, '/home');
}
