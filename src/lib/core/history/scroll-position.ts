const GROWTH_MS = 2000;

/**
 * Pages are saved twice: by path for the tab bar, and by `historyEntry()` for Back and Forward. Popups and
 * parts of a page have keys of their own, such as "12 showReview 0".
 */
type PositionKey = string | number;

/** Last scroll positions in px. */
const positions = new Map<PositionKey, number>();
/** Functions that stop a pending `scrollWhileGrowing`, by scroll container. */
const waits = new WeakMap<Element, () => void>();

export function saveScrollPosition(key: PositionKey, scroller: HTMLElement): void {
	positions.set(key, scroller.scrollTop);
}

export const deleteScrollPosition = (key: PositionKey) => void positions.delete(key);

/** Restores a saved scroll position, or scrolls to the top if there is none. */
export const restoreScrollPosition = (key: PositionKey, scroller: Element) =>
	void holdScrollPosition(scroller, positions.get(key) ?? 0);

/**
 * Restores a scroll position while content is still loading: repeats the scroll as the content grows,
 * until the position is reached or the user scrolls. `growsAbove` keeps correcting it, for lists that
 * also grow above the position. Returns a function that stops it.
 */
export const holdScrollPosition = (scroller: Element, position: number, growsAbove = false) =>
	scrollWhileGrowing(scroller, () => {
		scroller.scrollTop = position;
		return !growsAbove && scroller.scrollTop >= position - 1;
	});

/**
 * Calls `isThere` whenever the scroll container's content is resized, until it returns true, the user
 * scrolls or 2 seconds have passed.
 */
export function scrollWhileGrowing(scroller: Element, isThere: () => boolean): () => void {
	waits.get(scroller)?.();
	if (isThere()) return () => {};

	const growth = new ResizeObserver(() => isThere() && stop());
	// Elements with `display: contents` have no size of their own.
	for (const part of scroller.querySelectorAll(':scope > *, :scope > .contents > *'))
		growth.observe(part);
	const taken = new AbortController();
	for (const event of ['pointerdown', 'wheel', 'keydown']) {
		scroller.addEventListener(event, stop, { signal: taken.signal });
	}
	const timer = setTimeout(stop, GROWTH_MS);
	waits.set(scroller, stop);

	function stop() {
		growth.disconnect();
		taken.abort();
		clearTimeout(timer);
		waits.delete(scroller);
	}
	return stop;
}

export function startAtTop(scroller: Element): void {
	waits.get(scroller)?.();
	scroller.scrollTop = 0;
}
