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
	/** Filters that the page fixes. They aren't displayed, counted or reset. */
	mandatory?: MandatoryFilters;
	/** Shows no results until the user enters a text or sets a filter. */
	startsEmpty?: boolean;
}

/**
 * State of a series search: filters, sort order and results. Any change of `data` updates the results.
 */
export class AdvancedSearch {
	data = $state(newSearchData());
	view = $state<'grid' | 'table'>('grid');
	/** Publishers for the filter section, loaded when it is opened. */
	readonly editors = new PagedList<EditorEntry>({
		limit: 50,
		load: (cursor) => searchEditors({ ...cursor, sort: { field: 'name', direction: 'desc' } }),
		sortValueOf: ({ name }) => name
	});
	readonly results = new SeriesResults(undefined, SCREENFUL);

	readonly #options: Options;
	readonly #unchanged: string;
	/** Filters taken over from a catalogue row, until the user has removed the last of them. */
	#ofRow?: AdvancedSearchData;

	readonly appliedFilters: AppliedFilterChip[] = $derived.by(() =>
		getAppliedFilters(this.data.filter, Object.keys(this.#options.mandatory ?? {}))
	);
	readonly filtersNumber: number = $derived(countAppliedFilters(this.appliedFilters));
	/** Whether the user has entered a text, set a filter or changed the order. */
	readonly changed: boolean = $derived.by(() => JSON.stringify(this.data) !== this.#unchanged);

	constructor(options: Options = {}) {
		this.#options = options;
		this.reset();
		this.#unchanged = JSON.stringify(this.data);
		// Rows may contain series outside the page's fixed filters, so these are applied in addition.
		const within = options.mandatory && { ...criteriaOf(this.data), sort: undefined };
		$effect.pre(() => {
			if (this.appliedFilters.length === 0) untrack(() => this.#resetRow());
		});
		$effect.pre(() => {
			if (options.startsEmpty && !this.changed) this.results.clear();
			else this.results.search(this.data.filter.title, { ...criteriaOf(this.data), within });
		});
	}

	/** Resets all filters that the page doesn't fix. `title` keeps a search text. */
	reset(title = ''): void {
		this.data = newSearchData({ ...this.#options.mandatory, title });
	}

	remove(chip: AppliedFilterChip): void {
		removeFilter(this.data.filter, chip);
	}

	/** Applies the filters and sort order of a catalogue row. */
	apply(row: RowSearch): void {
		applyRowFilters(this.data, row);
		if (this.appliedFilters.length > 0) this.#ofRow = $state.snapshot(this.data);
	}

	/** Resets the row's sort order and format, unless the user has changed them since. */
	#resetRow(): void {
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
