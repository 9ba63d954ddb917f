/** Width of the progress bar in percent, with a visible minimum. */
export function formatFill(from = 0, to = 0): number {
	if (!from || !to) return 0;
	const percent = Math.min(100, Math.round((from * 1000) / to) / 10);
	return percent < 1 ? 2 : percent;
}
