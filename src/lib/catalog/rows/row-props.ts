import type { Carousel, CarouselFilters } from '#lib/core/records.ts';

/** What every row gets. */
export interface RowProps {
	data: Carousel;
	/** Its place on the page, from 0. */
	row: number;
	/** The collection whose page it stands on; "home" at home. */
	name: string;
	/** The row has nothing to show. */
	onHideRow?: () => void;
	/** The page is asked to show what the filters find. */
	onApplyRowFilters?: (detail: { filters?: CarouselFilters }) => void;
}
