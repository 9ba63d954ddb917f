import { changePageState } from './history.ts';
import type { PageState, SeriePopupTab } from '../records.ts';

/**
 * Opens the popup of a series. Closing it returns to the page or popup below, also from one series to
 * another. `state` sets further keys that the popup reads; `replace` replaces the current history entry.
 */
export function openSerie(
	pathName: string,
	{
		tab = 'overview',
		state = {},
		replace
	}: { tab?: SeriePopupTab; state?: PageState; replace?: boolean } = {}
): Promise<void> {
	return openAsOnlyPopup({ ...state, showSerie: pathName, currentPopupTab: tab }, replace);
}

/**
 * Opens a popup on top of the page. Popups that are open are hidden until it closes, since they share
 * their page state keys with the new one.
 */
export function openAsOnlyPopup(popup: PageState, replace = false): Promise<void> {
	return changePageState(({ place }) => ({ ...(place && { place }), ...popup }), replace);
}
