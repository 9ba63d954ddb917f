/**
 * Returns the occupied part and the app's part of the device's storage, in percent. Sizes are in bytes.
 */
export function memoryShares(sizes: { total: number; free: number; app: number }) {
	const shareOf = (size: number) =>
		Math.min(100, Math.max(0, Math.round((size * 1000) / sizes.total) / 10));
	return { occupied: shareOf(sizes.total - sizes.free), app: shareOf(sizes.app) };
}
