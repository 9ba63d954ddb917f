import { onMount } from 'svelte';

import { afterPaint } from '#lib/core/after-paint.ts';

/**
 * Whether the component has been painted once. Popups render expensive content only afterwards, so that
 * slow phones start the opening animation right after the tap.
 */
export class FirstFrame {
	passed = $state(false);

	constructor(passed = false) {
		this.passed = passed;
		onMount(() => void afterPaint().then(() => (this.passed = true)));
	}
}
