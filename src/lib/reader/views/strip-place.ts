/** Position and height of each page in the vertical layout. */
export interface Column {
	tops: number[];
	heights: number[];
	/** False for pages that aren't loaded yet, whose height is an estimate. */
	known: boolean[];
}

/** Anchor point whose position on the screen is kept while pages around it change their height. */
export interface StripPlace {
	page: number;
	/** Relative position within the page, 0 to 1. */
	ratio: number;
	/** Distance in px if the point lies outside the page. */
	beyond: number;
	/** Vertical position of the anchor point on the screen, from 0 (top) to 1 (bottom). */
	focus: number;
}

/** `usual` is the estimated height of pages that aren't loaded. */
export function columnOf(known: (number | undefined)[], usual: number): Column {
	const heights = known.map((height) => height ?? usual);
	let top = 0;
	const tops = heights.map((height) => (top += height) - height);
	return { tops, heights, known: known.map((height) => height !== undefined) };
}

export const startOf = (page: number): StripPlace => ({ page, ratio: 0, beyond: 0, focus: 0 });

function distanceTo({ tops, heights }: Column, page: number, line: number): number {
	const above = tops[page]! - line;
	return Math.max(above, -above - heights[page]!, 0);
}

/** Returns the page at a vertical position, or the nearest one. */
export function pageAt(column: Column, line: number, isWanted = (_page: number) => true): number {
	return column.tops.reduce((best, _, page) => {
		if (!isWanted(page)) return best;
		const isNearer = best < 0 || distanceTo(column, page, line) < distanceTo(column, best, line);
		return isNearer ? page : best;
	}, -1);
}

/**
 * Returns the anchor point for the middle of the screen at `line`. It prefers a visible page with a known
 * height, because the height of others will change.
 */
export function placeAt(column: Column, line: number, screenHeight: number): StripPlace {
	const inSight = (page: number) => distanceTo(column, page, line) < screenHeight / 2;
	const known = pageAt(column, line, (page) => inSight(page) && column.known[page]!);
	const page = known >= 0 ? known : pageAt(column, line);
	const [top, height] = [column.tops[page]!, column.heights[page]!];
	const ratio = Math.min(1, Math.max(0, (line - top) / height));
	return { page, ratio, beyond: line - top - ratio * height, focus: 0.5 };
}

/** Returns the scroll position at which the anchor point is at its place on the screen. */
export function scrollFor(
	{ tops, heights }: Column,
	{ page, ratio, beyond, focus }: StripPlace,
	screenHeight: number
): number {
	return tops[page]! + ratio * heights[page]! + beyond - focus * screenHeight;
}
