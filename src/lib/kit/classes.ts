import { extendTailwindMerge } from 'tailwind-merge';

/** Joins classes so that a caller's win over a component's own; it knows the theme's names. */
export const mergeClasses = extendTailwindMerge({
	extend: {
		theme: {
			radius: ['cover', 'card', 'banner', 'sheet'],
			shadow: ['lift'],
			font: ['title', 'body']
		}
	}
});
