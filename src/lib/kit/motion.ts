/** Svelte's transitions that move something, but not for users who asked for less motion. */
import { prefersReducedMotion } from 'svelte/motion';
import * as moves from 'svelte/transition';

type Transition<Way> = (element: Element, way?: Way) => moves.TransitionConfig;

const calm =
	<Way>(move: Transition<Way>): Transition<Way> =>
	(element, way) =>
		prefersReducedMotion.current ? { duration: 0 } : move(element, way);

export const fly = calm(moves.fly);
export const scale = calm(moves.scale);
export const slide = calm(moves.slide);
