import type { AdvancedSearch } from '../advanced-search.svelte.ts';
import type { FilterEntry } from '../search-data.ts';

/** Every section of the filter sheet works on the search that it is given. */
export interface SectionProps {
	search: AdvancedSearch;
}

export const SECTION_TEXTS = 'ctx.catalog.advanced_search.tabs.sections';

export const holds = (entries: readonly FilterEntry[], { name }: FilterEntry) =>
	entries.some((entry) => entry.name === name);

/** The list with the entry, or without all of its name. */
export function toggled(entries: readonly FilterEntry[], entry: FilterEntry): FilterEntry[] {
	if (!holds(entries, entry)) return [...entries, entry];
	return entries.filter(({ name }) => name !== entry.name);
}
