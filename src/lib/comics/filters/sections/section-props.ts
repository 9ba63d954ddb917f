import type { AdvancedSearch } from '../advanced-search.svelte.ts';
import type { FilterEntry } from '../search-data.ts';

/** Props of all sections of the filter sheet. */
export interface SectionProps {
	search: AdvancedSearch;
}

export const SECTION_TEXTS = 'ctx.catalog.advanced_search.tabs.sections';

export const holds = (entries: readonly FilterEntry[], { name }: FilterEntry) =>
	entries.some((entry) => entry.name === name);

/** Returns the list with the entry added or, if it contains the name already, removed. */
export function toggled(entries: readonly FilterEntry[], entry: FilterEntry): FilterEntry[] {
	if (!holds(entries, entry)) return [...entries, entry];
	return entries.filter(({ name }) => name !== entry.name);
}
