import { preloadCode } from '$app/navigation';
import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { offlineNavigation } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';

/** Redirects to the home page, or to the downloads when offline. */
export async function load({ parent, url }) {
	// Load the home page's code in parallel with the app's start-up.
	preloadCode('/home').catch(() => {});
	await parent();
	// `/?action=login` is the address to which members-only pages send guests.
	if (url.searchParams.get('action') === 'login') redirect(307, routes.login());
	redirect(307, get(offlineNavigation) ? routes.download() : `${routes.home()}${url.search}`);
}
