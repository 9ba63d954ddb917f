import { criteriaOf } from '#lib/comics/filters/search-criteria.ts';
import { newSearchData } from '#lib/comics/filters/search-data.ts';
import { SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import type { SerieStatus, Sort, Tag } from '#lib/core/records.ts';

type Chosen = Pick<Tag, '_id' | 'name'>;

export interface SeriesFilters {
	sort: Sort;
	/** Series match if they have at least one of these genres. An empty list matches all series. */
	genres: Chosen[];
	subgenres: Chosen[];
	status: SerieStatus[];
}

export const noFilters = (): SeriesFilters => ({
	sort: { field: 'title', direction: 'asc' },
	genres: [],
	subgenres: [],
	status: []
});

export class PublisherSeries {
	title = $state('');
	filters = $state.raw(noFilters());
	view = $state<'grid' | 'table'>('table');
	readonly results = new SeriesResults();

	readonly #editor: string;

	constructor(editor: string) {
		this.#editor = editor;
		this.search();
	}

	/** Whether the user has searched, filtered or sorted. */
	get changed(): boolean {
		return this.title !== '' || JSON.stringify(this.filters) !== JSON.stringify(noFilters());
	}

	search(): void {
		const { sort, ...chosen } = this.filters;
		const editor = [{ name: this.#editor }];
		const filter = { ...newSearchData().filter, ...chosen, editor };
		this.results.search(this.title, criteriaOf({ sort, filter }));
	}

	filterBy(filters: SeriesFilters): void {
		this.filters = filters;
		this.search();
	}

	reset(): void {
		this.title = '';
		this.view = 'table';
		this.filterBy(noFilters());
	}
}
