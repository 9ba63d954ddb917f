import { cubicOut } from 'svelte/easing';
import { prefersReducedMotion } from 'svelte/motion';
import type { TransitionConfig } from 'svelte/transition';

interface Way {
	/** Distance in px, or a string with a unit. */
	x?: number | string;
	y?: number | string;
	duration: number;
	delay?: number;
}

const length = (value: number | string) => (typeof value === 'number' ? `${value}px` : value);

/**
 * Slide transition that respects reduced motion. Svelte's `fly` calls `getComputedStyle`, which forces an
 * additional layout.
 */
export function glide(_: Element, { x = 0, y = 0, duration, delay }: Way): TransitionConfig {
	if (prefersReducedMotion.current) return { duration: 0 };
	return {
		duration,
		delay,
		easing: cubicOut,
		css: (shown, away) =>
			`opacity: ${shown}; translate: calc(${length(x)} * ${away}) calc(${length(y)} * ${away})`
	};
}
