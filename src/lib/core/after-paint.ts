/**
 * Resolves once the browser has painted what has changed so far: heavy work that waits for it lets a
 * tap show its effect first, on a slow phone too.
 */
export const afterPaint = () =>
	new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
