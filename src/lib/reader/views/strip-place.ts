/** Where each page of a column begins, and how high it is. */
export interface Column {
	tops: number[];
	heights: number[];
	/** Heights of pages that have not come yet are guesses. */
	known: boolean[];
}

/** A point of the column that stays where it is on screen, whatever becomes of the pages around. */
export interface StripPlace {
	page: number;
	/** How far down the page, from 0 to 1. */
	ratio: number;
	/** Pixels from there, when the point lies beside the page. */
	beyond: number;
	/** Where on the screen: 0 at its top, 0.5 in its middle. */
	focus: number;
}

/** Pages without a height are taken to be as high as pages usually are. */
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

/** The page at a line of the column, or the nearest one. */
export function pageAt(column: Column, line: number, isWanted = (_page: number) => true): number {
	return column.tops.reduce((best, _, page) => {
		if (!isWanted(page)) return best;
		const isNearer = best < 0 || distanceTo(column, page, line) < distanceTo(column, best, line);
		return isNearer ? page : best;
	}, -1);
}

/**
 * What to hold on to when the middle of a screen lies at `line`: a page in sight whose height is
 * known, since that of the others is about to change.
 */
export function placeAt(column: Column, line: number, screenHeight: number): StripPlace {
	const inSight = (page: number) => distanceTo(column, page, line) < screenHeight / 2;
	const known = pageAt(column, line, (page) => inSight(page) && column.known[page]!);
	const page = known >= 0 ? known : pageAt(column, line);
	const [top, height] = [column.tops[page]!, column.heights[page]!];
	const ratio = Math.min(1, Math.max(0, (line - top) / height));
	return { page, ratio, beyond: line - top - ratio * height, focus: 0.5 };
}

/** How far the column is scrolled when the place is where it belongs. */
export function scrollFor(
	{ tops, heights }: Column,
	{ page, ratio, beyond, focus }: StripPlace,
	screenHeight: number
): number {
	return tops[page]! + ratio * heights[page]! + beyond - focus * screenHeight;
}
