import { prefersReducedMotion } from 'svelte/motion';
import { followGrowth } from '#lib/core/history/scroll-place.ts';
import { scrollParent } from '#lib/kit/scroll-parent.ts';

/** How long a message glows. */
const GLOW_MS = 2500;

/** Leads to a message, and keeps it in view while those around it are laid out. */
export function bringIntoView(message: HTMLElement): void {
	const list = scrollParent(message)!;
	followGrowth(list, () => {
		// Of one that is higher than the list the beginning is wanted.
		const fits = message.offsetHeight <= list.clientHeight;
		message.scrollIntoView({ block: fits ? 'center' : 'start' });
		return false;
	});
}

/** Shows somebody who was led to a message which one it is. */
export function pointOut(message: HTMLElement): void {
	bringIntoView(message);
	const glow = {
		scale: prefersReducedMotion.current ? '1' : '0.95',
		background: 'var(--color-veil-strong)',
		boxShadow: '0 0 0 8px var(--color-veil-strong)'
	};
	message.animate([{}, { ...glow, offset: 0.2 }, { ...glow, offset: 0.8 }, {}], GLOW_MS);
}
