const NEAR = [0, 1, -1, 2, 3, -2, -3];
const FAR = [4, 5, 6, -4, -5, -6];

/** The pages to have at hand around the one on screen, the most urgent first. */
export function prefetchOrder(current: number, count: number, wide = false): number[] {
	return [...NEAR, ...(wide ? FAR : [])]
		.map((step) => current + step)
		.filter((page) => page >= 0 && page < count);
}
