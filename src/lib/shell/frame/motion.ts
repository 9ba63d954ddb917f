import { cubicOut } from 'svelte/easing';
import { prefersReducedMotion } from 'svelte/motion';
import type { TransitionConfig } from 'svelte/transition';

interface Way {
	/** How far away it begins or ends, in px or with a unit. */
	x?: number | string;
	y?: number | string;
	duration: number;
	delay?: number;
}

const length = (value: number | string) => (typeof value === 'number' ? `${value}px` : value);

/**
 * Moves a part of the frame in or out, but not for users who asked for less motion. Svelte's `fly`
 * reads the element's style first, which lays the page out once more whenever it changes.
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
