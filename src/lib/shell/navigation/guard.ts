import { goto, type BeforeNavigate } from '$app/navigation';
import { page } from '$app/state';

import { isCovered, waitForPopups } from '#lib/core/history/history.ts';
import { prefetchers } from '#lib/core/history/prefetchers.ts';
import { readerReloading } from '#lib/core/stores.ts';
import { decideNavigation } from './guard-rules.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';

/**
 * Intercepts navigations. A fallback for links that don't use `openSerie`: SvelteKit doesn't call
 * `beforeNavigate` while another navigation is pending.
 */
export function guardNavigation(navigation: BeforeNavigate): void {
	const { from, to, type, shallow, cancel } = navigation;
	if (shallow || type === 'popstate' || type === 'leave' || !to) return;
	if (waitForPopups(navigation)) return;
	const { pathname: path, search } = to.url;
	const popupOpen = isCovered(page.state);
	const verdict = decideNavigation(
		// `location` is used because filters change the URL without the router.
		{ path: location.pathname, search: location.search, route: from?.route.id ?? null },
		{ path, search, route: to.route.id },
		// Links to the current URL work if a popup covers the page or if the page failed to load.
		popupOpen || page.error !== null
	);
	if (verdict === 'pass') return void prefetchers.get(to.route.id ?? '')?.(path);
	cancel();
	if (verdict === 'popup') void openSerie(to.params?.slug ?? '');
	if (verdict === 'reload') {
		readerReloading.set(true);
		// Adds an entry if a popup is open, because replacing its entry would leave the page below
		// inconsistent.
		void goto(`${path}?load=new`, { replace: !popupOpen });
	}
}
