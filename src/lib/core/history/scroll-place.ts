const GROWTH_MS = 2000;

/** A page by its path, as the tabs find it, or by its history entry, as Back does. */
type PageKey = string | number;

/** Where each page was left. */
const places = new Map<PageKey, number>();
/** By what scrolls: ends the wait for content that is on its way. */
const waits = new WeakMap<Element, () => void>();

export function rememberPlace(page: PageKey, scroller: HTMLElement): void {
	places.set(page, scroller.scrollTop);
}

/** For a page that begins anew. */
export const forgetPlace = (page: PageKey) => void places.delete(page);

/** Takes a page that is shown again to where it was left. */
export const returnToPlace = (page: PageKey, scroller: Element) =>
	void holdPlace(scroller, places.get(page) ?? 0);

/**
 * Scrolls to a place that may still be on its way: until the content is long enough, or the user
 * scrolls, it follows. With `growsAbove` it goes on, since lists above the place are drawn bit by bit.
 * The function that it gives ends that.
 */
export const holdPlace = (scroller: Element, place: number, growsAbove = false) =>
	followGrowth(scroller, () => {
		scroller.scrollTop = place;
		return !growsAbove && scroller.scrollTop >= place - 1;
	});

/** The same for any place: `isThere` scrolls to it, and is asked again whenever the content changes. */
export function followGrowth(scroller: Element, isThere: () => boolean): () => void {
	waits.get(scroller)?.();
	if (isThere()) return () => {};

	const growth = new ResizeObserver(() => isThere() && stop());
	for (const part of scroller.children) growth.observe(part);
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
