import { onMount } from 'svelte';

import { painted } from '#lib/core/painted.ts';

/**
 * Whether the component has been painted once. Popups render expensive content only afterwards, so that
 * slow phones start the opening animation right after the tap.
 */
export class FirstFrame {
	passed = $state(false);

	constructor(passed = false) {
		this.passed = passed;
		onMount(() => void painted().then(() => (this.passed = true)));
	}
}
