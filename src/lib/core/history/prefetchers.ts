/**
 * Functions that prefetch a page's data when a navigation to it begins, by route ID. SvelteKit's `load`
 * would start only after the page's code has been imported.
 */
export const prefetchers = new Map<string, (address: string) => unknown>();
