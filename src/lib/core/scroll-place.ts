const GROWTH_MS = 2000;

/** Where each page was left, by its path. */
const places = new Map<string, number>();
let stopWaiting = () => {};

export function rememberPlace(path: string, scroller: HTMLElement): void {
	places.set(path, scroller.scrollTop);
}

/** For a page that begins anew. */
export const forgetPlace = (path: string) => void places.delete(path);

/**
 * Takes a page that is shown again to where it was left. Its content may still be on its way: until
 * it is long enough, or the user scrolls, the page follows it down.
 */
export function returnToPlace(path: string, scroller: HTMLElement): void {
	stopWaiting();
	const place = places.get(path) ?? 0;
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
