import { untrack } from 'svelte';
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
import { applyRowFilters, type RowSearch } from './search-address.ts';
import { criteriaOf } from './search-criteria.ts';
import { newSearchData, type AdvancedSearchData, type MandatoryFilters } from './search-data.ts';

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
	/** The search as a row brought it, until its last chip has gone. */
	#ofRow?: AdvancedSearchData;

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
		// A row may search beyond the page that it stands on.
		const within = options.mandatory && { ...criteriaOf(this.data), sort: undefined };
		$effect.pre(() => {
			if (this.appliedFilters.length === 0) untrack(() => this.#forgetRow());
		});
		$effect.pre(() => {
			if (options.startsEmpty && !this.changed) this.results.clear();
			else this.results.search(this.data.filter.title, { ...criteriaOf(this.data), within });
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

	/** Searches for what a row shows. */
	apply(row: RowSearch): void {
		applyRowFilters(this.data, row);
		if (this.appliedFilters.length > 0) this.#ofRow = $state.snapshot(this.data);
	}

	/** Its order and its format have no chips, and go with its last filter. What was chosen since stays. */
	#forgetRow(): void {
		if (!this.#ofRow) return;
		const { sort, filter } = newSearchData(this.#options.mandatory);
		const { sort: rowSort, filter: rowFilter } = this.#ofRow;
		if (JSON.stringify(this.data.sort) === JSON.stringify(rowSort)) this.data.sort = sort;
		if (this.data.filter.availability === rowFilter.availability) {
			this.data.filter.availability = filter.availability;
		}
		this.#ofRow = undefined;
	}
}
