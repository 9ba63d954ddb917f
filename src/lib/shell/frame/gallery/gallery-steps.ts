const DOT = 8;
const CURRENT_DOT = 32;
const GAP = 4;

/** The position before or after this one; both count from 1 and go round at the ends. */
export function stepTo(position: number, step: 1 | -1, count: number): number {
	return ((position - 1 + step + count) % count) + 1;
}

/**
 * How far the row of dots moves to the left in its strip: the current dot stands in the middle, but
 * the row never leaves a gap at an end.
 */
export function rowOffset(position: number, count: number, stripWidth: number): number {
	const row = count * (DOT + GAP) - GAP + CURRENT_DOT - DOT;
	const centre = (position - 1) * (DOT + GAP) + CURRENT_DOT / 2;
	return Math.max(0, Math.min(centre - stripWidth / 2, row - stripWidth));
}
