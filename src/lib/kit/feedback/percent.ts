/** Limits a percentage to 0–100. NaN, e.g. from 0 / 0, becomes 0. */
export function percent(progress: number): number {
	return Math.min(Math.max(progress || 0, 0), 100);
}

/** Filled part of the line that connects the steps, in percent. The first `step` is 1. */
export function stepPercent(step: number, steps: number): number {
	return steps > 1 ? percent(((Math.min(step, steps) - 1) * 100) / (steps - 1)) : 100;
}
