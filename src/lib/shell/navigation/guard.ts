import { goto, type BeforeNavigate } from '$app/navigation';
import { page } from '$app/state';

import { isCovered, waitForPopups } from '#lib/core/history/history.ts';
import { prefetchers } from '#lib/core/history/prefetchers.ts';
import { readerReloading } from '#lib/core/stores.ts';
import { judgeMove } from './guard-rules.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';

/**
 * Looks at every move before it happens. It is the net behind `openSerie`: the router doesn't ask
 * while another move is under way.
 */
export function guardNavigation(navigation: BeforeNavigate): void {
	const { from, to, type, shallow, cancel } = navigation;
	if (shallow || type === 'popstate' || type === 'leave' || !to) return;
	if (waitForPopups(navigation)) return;
	const { pathname: path, search } = to.url;
	const popupOpen = isCovered(page.state);
	const verdict = judgeMove(
		// Filters write themselves into the address without the router's knowledge.
		{ path: location.pathname, search: location.search, route: from?.route.id ?? null },
		{ path, search, route: to.route.id },
		popupOpen
	);
	if (verdict === 'pass') return void prefetchers.get(to.route.id ?? '')?.(path);
	cancel();
	if (verdict === 'popup') void openSerie(to.params?.slug ?? '');
	if (verdict === 'reload') {
		readerReloading.set(true);
		// In place of a popup's entry it would pass for the page below that popup.
		void goto(`${path}?load=new`, { replace: !popupOpen });
	}
}
