/** What the parts of a device's storage take of it, in percent. All sizes in bytes. */
export function memoryShares(sizes: { total: number; free: number; app: number }) {
	const shareOf = (size: number) =>
		Math.min(100, Math.max(0, Math.round((size * 1000) / sizes.total) / 10));
	return { occupied: shareOf(sizes.total - sizes.free), app: shareOf(sizes.app) };
}
