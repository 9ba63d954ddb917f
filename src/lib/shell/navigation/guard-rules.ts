import { placeInSerie, READER_ROUTE } from '#lib/core/routes.ts';

export interface Place {
	path: string;
	/** Query string including "?". */
	search: string;
	/** Null for URLs outside the app. */
	route: string | null;
}

export type Verdict = 'pass' | 'cancel' | 'popup' | 'reload';

const SERIE_ROUTES = ['/serie/[slug]', '/serie/[slug]/description'];

/**
 * Decides how to handle a navigation. Series open as popups, and another chapter in the reader needs a
 * reload.
 */
export function decideNavigation(from: Place, to: Place, opensAgain: boolean): Verdict {
	if (to.route === null) return 'pass';
	const samePath = to.path === from.path;
	const startsAnew = opensAgain || /\/(register|login|calendar)/.test(to.path);
	if (samePath && to.search === from.search && !startsAnew) return 'cancel';

	const needsPage = placeInSerie({ pathname: to.path, search: to.search }) !== '';
	if (SERIE_ROUTES.includes(to.route) && !needsPage) return 'popup';

	const withinReader = from.route === READER_ROUTE && to.route === READER_ROUTE;
	return withinReader && to.search !== '?load=new' ? 'reload' : 'pass';
}
