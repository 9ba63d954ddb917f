import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';

export interface ResultsProps<T> {
	list: PagedList<T>;
	text: string;
	onPick: (item: T) => void;
}
