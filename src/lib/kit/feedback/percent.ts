/** A share between 0 and 100; nothing of nothing, which is no number, counts as 0. */
export function percent(progress: number): number {
	return Math.min(Math.max(progress || 0, 0), 100);
}

/** How far the line through the steps has come, with the current step counted from 1. */
export function stepPercent(step: number, steps: number): number {
	return steps > 1 ? percent(((Math.min(step, steps) - 1) * 100) / (steps - 1)) : 100;
}
