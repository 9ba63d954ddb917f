/**
 * Resolves after the next paint. Awaiting it before heavy work keeps a tap's visual feedback fast on slow
 * phones.
 */
export const afterPaint = () =>
	new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
