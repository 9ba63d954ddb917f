import type { GrowingList } from '#lib/core/paged-list.svelte.ts';

/** Entries that come all at once; nothing while they are on their way. */
export const wholeList = <T>(items: readonly T[] | undefined): GrowingList<T> => ({
	items: items ?? [],
	totalItems: items?.length ?? 0,
	loading: !items,
	error: false,
	ready: items !== undefined,
	empty: items?.length === 0,
	complete: true,
	more: async () => {}
});
