const DOT = 8;
const CURRENT_DOT = 32;
const GAP = 4;

/** Returns the next or previous position, starting at 1. Wraps around at the ends. */
export function stepTo(position: number, step: 1 | -1, count: number): number {
	return ((position - 1 + step + count) % count) + 1;
}

/**
 * Returns the horizontal offset of the row of dots. It centers the current dot without leaving a gap at
 * either end.
 */
export function rowOffset(position: number, count: number, stripWidth: number): number {
	const row = count * (DOT + GAP) - GAP + CURRENT_DOT - DOT;
	const centre = (position - 1) * (DOT + GAP) + CURRENT_DOT / 2;
	return Math.max(0, Math.min(centre - stripWidth / 2, row - stripWidth));
}
