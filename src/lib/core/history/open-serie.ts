import { changePageState } from './history.ts';
import type { PageState, SeriePopupTab } from '../records.ts';

/**
 * Opens the popup of a series over whatever is shown; closing it leads back there, also from a
 * series that was opened from another one. `state` holds further keys that the popup reads; with
 * `replace` it takes the place of the popup that led to it.
 */
export function openSerie(
	pathName: string,
	{
		tab = 'overview',
		state = {},
		replace
	}: { tab?: SeriePopupTab; state?: PageState; replace?: boolean } = {}
): Promise<void> {
	return openOverPage({ ...state, showSerie: pathName, currentPopupTab: tab }, replace);
}

/**
 * Opens a popup in place of those shown, which come back when it closes: what is open in one series
 * would otherwise open in the next one as well.
 */
export function openOverPage(popup: PageState, replace = false): Promise<void> {
	return changePageState(({ place }) => ({ ...(place && { place }), ...popup }), replace);
}
