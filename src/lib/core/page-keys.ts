import type { PageState } from './records.ts';

/** What pages keep of themselves in the page state; every other key belongs to a popup. */
const PAGE_KEYS: readonly string[] = [
	'rankingTab',
	'libraryCurrentTab',
	'downloadSerie',
	'downloadBgSerie',
	'downloadSection',
	'downloadVolSerie',
	'communityCurrentTab',
	'purchaseCurrentTab',
	'faqSelectedCategory',
	'calendarTab'
] satisfies (keyof PageState)[];

export function isPopupOpen(state: PageState): boolean {
	return Object.keys(state).some((key) => !PAGE_KEYS.includes(key));
}

/**
 * The page stays as it is below, while the popups above it make room: what is open in one series
 * would otherwise open in the next one as well.
 */
export function stateOverPage(current: PageState, popup: PageState): PageState {
	const page = Object.entries(current).filter(([key]) => PAGE_KEYS.includes(key));
	return { ...Object.fromEntries(page), ...popup };
}
