import { afterNavigate, onNavigate, type AfterNavigate, type Navigation } from '$app/navigation';
import { get } from 'svelte/store';
import { historyEntry } from '#lib/core/history/history-entry.ts';
import {
	saveScrollPosition,
	restoreScrollPosition,
	startAtTop
} from '#lib/core/history/scroll-position.ts';
import { mainScrollContainer } from '#lib/core/stores.ts';

const hasSamePath = ({ from, to }: Navigation | AfterNavigate) =>
	from?.url.pathname === to?.url.pathname;

/**
 * Restores the scroll position of pages after Back and when switching tabs. Call it while the frame
 * initialises. `ownScroller` is the default scroll container.
 */
export function restoreScrollOnNavigation(
	ownScroller: () => HTMLElement | undefined,
	openTab: () => string
): void {
	function shownScroller() {
		const published = get(mainScrollContainer);
		return published?.isConnected ? published : ownScroller();
	}

	let shownEntry = historyEntry();
	/** Whether a navigation only changed popups or the page's query. */
	const isSamePage = (move: Navigation | AfterNavigate) =>
		historyEntry() === shownEntry && (move.shallow || hasSamePath(move));

	onNavigate((move) => {
		const scroller = shownScroller();
		if (!move.from || !scroller || isSamePage(move)) return;
		saveScrollPosition(move.from.url.pathname, scroller);
		saveScrollPosition(shownEntry, scroller);
	});

	afterNavigate((move) => {
		const wasShown = isSamePage(move);
		const entry = (shownEntry = historyEntry());
		const scroller = shownScroller();
		mainScrollContainer.set(scroller);
		if (!scroller || !move.to || wasShown) return;
		const { pathname } = move.to.url;
		if (move.type === 'popstate') restoreScrollPosition(entry, scroller);
		else if (pathname === `/${openTab()}` && !hasSamePath(move))
			restoreScrollPosition(pathname, scroller);
		else startAtTop(scroller);
	});
}
