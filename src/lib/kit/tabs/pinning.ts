import type { Attachment } from 'svelte/attachments';
import { scrollParent } from '../scroll-parent.ts';

/** CSS classes of the element around the tabs, which overlaps the bottom of the header above. */
export function tabHolder(sticky: boolean, pinned: boolean) {
	return [
		'z-20 -mt-11 w-full',
		'before:absolute before:inset-0 before:-z-10 before:opacity-0 before:transition-opacity before:duration-500',
		'before:bg-linear-to-r before:from-ground-deep before:via-surface before:to-ground-deep before:shadow-lift',
		sticky ? 'sticky top-0' : 'relative',
		sticky && pinned && 'before:opacity-100'
	];
}

/**
 * Attachment for a marker element at the start of the tabs: reports whether it has been scrolled out at
 * the top.
 */
export function watchPin(onChange: (pinned: boolean) => void): Attachment {
	return (marker) => {
		const observer = new IntersectionObserver(
			(entries) => onChange(entries.at(-1)!.intersectionRatio < 1),
			// The huge bottom margin counts a marker below the visible area as visible.
			{ root: scrollParent(marker), rootMargin: '0px 0px 100000px', threshold: 1 }
		);
		observer.observe(marker);
		return () => observer.disconnect();
	};
}
