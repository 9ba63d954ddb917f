import type { Attachment } from 'svelte/attachments';
import { scrollParent } from '../scroll-parent.ts';

/** How the row that holds the tabs looks: it covers the foot of what stands above, then sticks. */
export function tabHolder(sticky: boolean, pinned: boolean) {
	return [
		'z-20 -mt-11 w-full',
		'before:absolute before:inset-0 before:-z-10 before:opacity-0 before:transition-opacity before:duration-500',
		'before:bg-linear-to-r before:from-ground-deep before:via-surface before:to-ground-deep before:shadow-lift',
		sticky ? 'sticky top-0' : 'relative',
		sticky && pinned && 'before:opacity-100'
	];
}

/** Tells whether the marker, which lies where the tabs begin, has been scrolled out at the top. */
export function watchPin(tell: (pinned: boolean) => void): Attachment {
	return (marker) => {
		const observer = new IntersectionObserver(
			(entries) => tell(entries.at(-1)!.intersectionRatio < 1),
			// What is still below the screen counts as seen.
			{ root: scrollParent(marker), rootMargin: '0px 0px 100000px', threshold: 1 }
		);
		observer.observe(marker);
		return () => observer.disconnect();
	};
}
