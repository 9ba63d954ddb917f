import { preloadCode } from '$app/navigation';
import { redirect } from '@sveltejs/kit';
import { get } from 'svelte/store';
import { offlineNavigation } from '#lib/core/stores.ts';
import { routes } from '#lib/core/routes.ts';

/** What has been downloaded is all there is without a connection. */
export async function load({ parent, url }) {
	// The page comes while the app still starts.
	preloadCode('/home').catch(() => {});
	await parent();
	// Pages that are only for members send guests here.
	if (url.searchParams.get('action') === 'login') redirect(307, routes.login());
	redirect(307, get(offlineNavigation) ? routes.download() : `${routes.home()}${url.search}`);
}
