import { changePageState } from './history.ts';
import type { PageState, SeriePopupTab } from './records.ts';
import { stateOverPage } from './page-keys.ts';

/**
 * Opens the popup of a series over whatever is shown; closing it leads back there, also from a
 * series that was opened from another one. `state` holds further keys that the popup reads.
 */
export function openSerie(
	pathName: string,
	{ tab = 'overview', state = {} }: { tab?: SeriePopupTab; state?: PageState } = {}
): Promise<void> {
	return openOverPage({ ...state, showSerie: pathName, currentPopupTab: tab });
}

/** Opens a popup in place of those shown; they come back when it closes. */
export function openOverPage(popup: PageState): Promise<void> {
	return changePageState((current) => stateOverPage(current, popup));
}
