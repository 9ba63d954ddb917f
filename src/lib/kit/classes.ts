import { extendTailwindMerge, type ClassNameValue } from 'tailwind-merge';

/** Type of a component's `class` prop: a string, or an array that may contain conditions. */
export type Classes = ClassNameValue;

/**
 * Joins Tailwind classes so that a caller's class overrides the component's. Names that only this app's
 * theme defines must be listed.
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
