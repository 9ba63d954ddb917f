import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { offlineNavigation } from '#lib/core/stores.ts';

/** What has been downloaded is all there is without a connection. */
export async function load({ parent, url }) {
	await parent();
	redirect(307, get(offlineNavigation) ? '/download' : `/home${url.search}`);
}
