const FIRST = 12;
const STEP = 8;

/**
 * Number of entries of a long list to render: a screenful at first, then a few more per frame, so that
 * opening the list doesn't block the main thread.
 */
export function growing(length: () => number): { readonly count: number } {
	let count = $state(FIRST);
	$effect(() => {
		if (count >= length()) return;
		const frame = requestAnimationFrame(() => (count += STEP));
		return () => cancelAnimationFrame(frame);
	});
	return {
		get count() {
			return count;
		}
	};
}
