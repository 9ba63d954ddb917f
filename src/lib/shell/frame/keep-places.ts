import { afterNavigate, onNavigate, type AfterNavigate, type Navigation } from '$app/navigation';
import { get } from 'svelte/store';
import { historyEntry } from '#lib/core/history/history-entry.ts';
import { rememberPlace, returnToPlace, startAtTop } from '#lib/core/history/scroll-place.ts';
import { mainScrollContainer } from '#lib/core/stores.ts';

// Popups and filters leave the page where it is, but a step back may lead to another page with one.
const isSamePage = ({ from, to, type, shallow }: Navigation | AfterNavigate) =>
	(type === 'goto' && shallow) || from?.url.pathname === to?.url.pathname;

/**
 * Shows each page again where it was left: on the way back, and by the tab that it belongs to. For the
 * start of the frame, whose own scrolling element serves pages that bring none.
 */
export function keepPlaces(
	ownScroller: () => HTMLElement | undefined,
	openTab: () => string
): void {
	function shownScroller() {
		const published = get(mainScrollContainer);
		return published?.isConnected ? published : ownScroller();
	}

	// The history has moved on already when a page is left.
	let entry = historyEntry();

	onNavigate((move) => {
		const scroller = shownScroller();
		if (!move.from || !scroller || isSamePage(move)) return;
		rememberPlace(move.from.url.pathname, scroller);
		rememberPlace(entry, scroller);
	});

	afterNavigate((move) => {
		entry = historyEntry();
		const scroller = shownScroller();
		mainScrollContainer.set(scroller);
		if (!scroller || !move.to || isSamePage(move)) return;
		const { pathname } = move.to.url;
		if (move.type === 'popstate') returnToPlace(entry, scroller);
		else if (pathname === `/${openTab()}`) returnToPlace(pathname, scroller);
		else startAtTop(scroller);
	});
}
