import type { RowSearch } from '#lib/comics/filters/search-address.ts';
import type { Carousel, Serie } from '#lib/core/records.ts';

/** What every row gets. One that lacks its content yet draws the outlines of it. */
export interface RowProps {
	data: Carousel;
	/** Those that its record names or searches for, once they are found. */
	series: readonly Serie[];
	/** Its place on the page, from 0. */
	row: number;
	/** The collection whose page it stands on; "home" at home. */
	name: string;
	/** The page is asked to show all that the row searches for. */
	onApplyRowFilters?: (search: RowSearch) => void;
}
