/** Svelte's transitions and scrolling, but without an animation for users who prefer reduced motion. */
import { prefersReducedMotion } from 'svelte/motion';
import * as transitions from 'svelte/transition';

type Transition<Options> = (element: Element, options?: Options) => transitions.TransitionConfig;

const respectReducedMotion =
	<Options>(transition: Transition<Options>): Transition<Options> =>
	(element, options) =>
		prefersReducedMotion.current ? { duration: 0 } : transition(element, options);

export const fly = respectReducedMotion(transitions.fly);
export const scale = respectReducedMotion(transitions.scale);
export const slide = respectReducedMotion(transitions.slide);

/** Scrolls to an element that has opened or appeared outside the visible part of the page or popup. */
export const reveal = (element: Element): void =>
	element.scrollIntoView({
		block: 'nearest',
		behavior: prefersReducedMotion.current ? 'instant' : 'smooth'
	});
