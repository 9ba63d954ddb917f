import { onMount } from 'svelte';

import { afterPaint } from '#lib/core/after-paint.ts';

/**
 * Whether a component has been painted once. What a popup can draw while it comes up waits for that,
 * so that on a slow phone too it moves right after the tap.
 */
export class FirstFrame {
	passed = $state(false);

	constructor(passed = false) {
		this.passed = passed;
		onMount(() => void afterPaint().then(() => (this.passed = true)));
	}
}
