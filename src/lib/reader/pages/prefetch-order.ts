const NEAR = [0, 1, -1, 2, 3, -2, -3];
const FAR = [4, 5, 6, -4, -5, -6];

/** Returns the pages to prefetch around the current one, most urgent first. */
export function prefetchOrder(current: number, count: number, wide = false): number[] {
	return [...NEAR, ...(wide ? FAR : [])]
		.map((step) => current + step)
		.filter((page) => page >= 0 && page < count);
}
