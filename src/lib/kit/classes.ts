import { extendTailwindMerge, type ClassNameValue } from 'tailwind-merge';

/** What components take for their `class`: a text, or a list in which conditions may stand. */
export type Classes = ClassNameValue;

/** Joins classes so that a caller's win over a component's own; it knows the theme's names. */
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
