import { prefersReducedMotion } from 'svelte/motion';
import { scrollWhileGrowing } from '#lib/core/history/scroll-position.ts';
import { scrollParent } from '#lib/kit/scroll-parent.ts';

/** Duration of the highlight in ms. */
const GLOW_MS = 2500;

/** Scrolls to a message, and corrects the position while the surrounding ones are laid out. */
export function scrollToMessage(message: HTMLElement): void {
	const list = scrollParent(message)!;
	scrollWhileGrowing(list, () => {
		// Aligns messages that are higher than the list at their beginning.
		const fits = message.offsetHeight <= list.clientHeight;
		message.scrollIntoView({ block: fits ? 'center' : 'start' });
		return false;
	});
}

/** Scrolls to a message and highlights it. */
export function highlightMessage(message: HTMLElement): void {
	scrollToMessage(message);
	const glow = {
		scale: prefersReducedMotion.current ? '1' : '0.95',
		background: 'var(--color-veil-strong)',
		boxShadow: '0 0 0 8px var(--color-veil-strong)'
	};
	message.animate([{}, { ...glow, offset: 0.2 }, { ...glow, offset: 0.8 }, {}], GLOW_MS);
}
