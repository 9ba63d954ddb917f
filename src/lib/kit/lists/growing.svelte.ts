const FIRST = 12;
const STEP = 8;

/**
 * How many entries of a long list to draw: what fills the screen at once, the others a few with each
 * frame, so that a list of hundreds opens without a pause.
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
