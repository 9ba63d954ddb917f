import { afterNavigate, onNavigate, type AfterNavigate, type Navigation } from '$app/navigation';
import { get } from 'svelte/store';
import { historyEntry } from '#lib/core/history/history-entry.ts';
import {
	saveScrollPosition,
	restoreScrollPosition,
	startAtTop
} from '#lib/core/history/scroll-place.ts';
import { mainScrollContainer } from '#lib/core/stores.ts';

// Whether a navigation only changed popups or filters. A Back navigation is excluded, because it can lead
// to another page.
const isSamePage = ({ from, to, type, shallow }: Navigation | AfterNavigate) =>
	(type === 'goto' && shallow) || from?.url.pathname === to?.url.pathname;

/**
 * Restores the scroll position of pages after Back and when switching tabs. Call it while the frame
 * initialises. `ownScroller` is the default scroll container.
 */
export function keepPlaces(
	ownScroller: () => HTMLElement | undefined,
	openTab: () => string
): void {
	function shownScroller() {
		const published = get(mainScrollContainer);
		return published?.isConnected ? published : ownScroller();
	}

	// Stored in a variable, because the history has already changed when `onNavigate` runs.
	let entry = historyEntry();

	onNavigate((move) => {
		const scroller = shownScroller();
		if (!move.from || !scroller || isSamePage(move)) return;
		saveScrollPosition(move.from.url.pathname, scroller);
		saveScrollPosition(entry, scroller);
	});

	afterNavigate((move) => {
		entry = historyEntry();
		const scroller = shownScroller();
		mainScrollContainer.set(scroller);
		if (!scroller || !move.to || isSamePage(move)) return;
		const { pathname } = move.to.url;
		if (move.type === 'popstate') restoreScrollPosition(entry, scroller);
		else if (pathname === `/${openTab()}`) restoreScrollPosition(pathname, scroller);
		else startAtTop(scroller);
	});
}
