import { prefersReducedMotion } from 'svelte/motion';
import { fly, type FlyParams } from 'svelte/transition';

/** `fly` that stands still for users who asked for less motion. */
export function glide(element: Element, params: FlyParams) {
	return fly(element, prefersReducedMotion.current ? { duration: 0 } : params);
}
