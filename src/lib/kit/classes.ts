import { extendTailwindMerge, type ClassNameValue } from 'tailwind-merge';

/** Type of a component's `class` prop: a string, or an array that may contain conditions. */
export type Classes = ClassNameValue;

/**
 * Joins Tailwind classes so that a caller's class overrides the component's. Needs the theme's own names.
 */
export const mergeClasses = extendTailwindMerge({
	extend: {
		theme: {
			spacing: ['edge', 'sheet'],
			radius: ['cover', 'card', 'banner', 'sheet'],
			shadow: ['lift'],
			font: ['title', 'body']
		}
	}
});
