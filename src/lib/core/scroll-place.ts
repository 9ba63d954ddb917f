const GROWTH_MS = 2000;

/** A page by its path, as the tabs find it, or by its history entry, as Back does. */
type PageKey = string | number;

/** Where each page was left. */
const places = new Map<PageKey, number>();
let stopWaiting = () => {};

export function rememberPlace(page: PageKey, scroller: HTMLElement): void {
	places.set(page, scroller.scrollTop);
}

/** For a page that begins anew. */
export const forgetPlace = (page: PageKey) => void places.delete(page);

/**
 * Takes a page that is shown again to where it was left. Its content may still be on its way: until
 * it is long enough, or the user scrolls, the page follows it down.
 */
export function returnToPlace(page: PageKey, scroller: HTMLElement): void {
	stopWaiting();
	const place = places.get(page) ?? 0;
	scroller.scrollTop = place;
	if (scroller.scrollTop >= place - 1) return;

	const growth = new ResizeObserver(() => {
		scroller.scrollTop = place;
		if (scroller.scrollTop >= place - 1) stopWaiting();
	});
	for (const part of scroller.children) growth.observe(part);
	const taken = new AbortController();
	for (const event of ['pointerdown', 'wheel', 'keydown']) {
		scroller.addEventListener(event, () => stopWaiting(), { signal: taken.signal });
	}
	const timer = setTimeout(() => stopWaiting(), GROWTH_MS);
	stopWaiting = () => {
		growth.disconnect();
		taken.abort();
		clearTimeout(timer);
		stopWaiting = () => {};
	};
}

export function startAtTop(scroller: HTMLElement): void {
	stopWaiting();
	scroller.scrollTop = 0;
}
