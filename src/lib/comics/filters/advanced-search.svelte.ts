import { searchEditors } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { EditorEntry } from '#lib/core/records.ts';
import { SCREENFUL, SeriesResults } from '../series-index/series-results.svelte.ts';
import {
	countAppliedFilters,
	getAppliedFilters,
	removeFilter,
	type AppliedFilterChip
} from './applied-filters.ts';
import { criteriaOf } from './search-criteria.ts';
import { newSearchData, type MandatoryFilters } from './search-data.ts';

interface Options {
	/** What the page fixes; it is neither shown nor counted, and a reset leaves it. */
	mandatory?: MandatoryFilters;
	/** Finds nothing until something is asked for. */
	startsEmpty?: boolean;
}

/**
 * A screen's search of series: what it asks for and what it finds. Whoever changes `data`, be it a
 * filter, a chip or an address, changes the results with it.
 */
export class AdvancedSearch {
	data = $state(newSearchData());
	view = $state<'grid' | 'table'>('grid');
	/** The publishers to choose from, once somebody asked for them. */
	readonly editors = new PagedList<EditorEntry>({
		limit: 50,
		load: (cursor) => searchEditors({ ...cursor, sort: { field: 'name', direction: 'desc' } }),
		sortValueOf: ({ name }) => name
	});
	readonly results = new SeriesResults(undefined, SCREENFUL);

	readonly #options: Options;
	readonly #unchanged: string;

	readonly appliedFilters: AppliedFilterChip[] = $derived.by(() =>
		getAppliedFilters(this.data.filter, Object.keys(this.#options.mandatory ?? {}))
	);
	readonly filtersNumber: number = $derived(countAppliedFilters(this.appliedFilters));
	/** Something is asked for: a text, a filter or an order. */
	readonly changed: boolean = $derived.by(() => JSON.stringify(this.data) !== this.#unchanged);

	constructor(options: Options = {}) {
		this.#options = options;
		this.reset();
		this.#unchanged = JSON.stringify(this.data);
		$effect.pre(() => {
			if (options.startsEmpty && !this.changed) this.results.clear();
			else this.results.search(this.data.filter.title, criteriaOf(this.data));
		});
	}

	/** Takes everything off that the page doesn't fix; a text that is to stay is given again. */
	reset(title = ''): void {
		this.data = newSearchData({ ...this.#options.mandatory, title });
	}

	remove(chip: AppliedFilterChip): void {
		removeFilter(this.data.filter, chip);
		// An order or a format that came with the last chip has none of its own.
		if (this.#options.startsEmpty && this.appliedFilters.length === 0) {
			this.reset(this.data.filter.title);
		}
	}
}
