import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';

export interface ResultsProps<T> {
	list: PagedList<T>;
	/** Text of the search field. */
	text: string;
	onPick: (item: T) => void;
}
