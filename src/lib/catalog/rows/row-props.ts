import type { RowSearch } from '#lib/comics/filters/search-address.ts';
import type { Carousel, Serie } from '#lib/core/records.ts';

/** Props of all row components. A row without content renders its skeleton. */
export interface RowProps {
	data: Carousel;
	/** Series listed in the row's record or found by its search; empty until loaded. */
	series: readonly Serie[];
	/** Index of the row on the page, from 0. */
	row: number;
	/** Name of the collection; "home" on the home page. */
	name: string;
	/** Called to display all results of the row's search in place of the rows. */
	onApplyRowFilters?: (search: RowSearch) => void;
}
