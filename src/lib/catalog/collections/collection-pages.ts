import {
	sectionsWithout,
	type FilterSectionKey
} from '#lib/comics/filters/AdvancedSearchFiltersPopup.svelte';
import { COLLECTION_MIROVALE_DATA_PATH } from '#lib/core/files.ts';

interface CollectionPage {
	enabledFilters: readonly FilterSectionKey[];
	/** How strongly the collection's colour and picture show behind the page, from 0 to 1. */
	colour?: number;
	picture?: number;
	/** The logo on the banner, where it isn't the collection's own. */
	logo?: string;
	/** The file that keeps the rows. */
	cachePath?: string;
}

const OF_ONE_CATEGORY = sectionsWithout('categories');
const OF_ONE_PUBLISHER = sectionsWithout('categories', 'editor');

/** The subscription's page is one of its own. */
export const COLLECTION_PAGES: Partial<Record<string, CollectionPage>> = {
	manga: { enabledFilters: OF_ONE_CATEGORY, colour: 1 },
	tuonoblu: { enabledFilters: OF_ONE_PUBLISHER, colour: 1 },
	lanterna: { enabledFilters: OF_ONE_PUBLISHER, colour: 1 },
	girandola: { enabledFilters: OF_ONE_PUBLISHER, colour: 1, picture: 0.7 },
	comics: { enabledFilters: OF_ONE_CATEGORY },
	italiano: { enabledFilters: OF_ONE_CATEGORY, colour: 0.5, picture: 0.04 },
	kessandra: { enabledFilters: sectionsWithout(), colour: 1, picture: 0.2 },
	mirovale: {
		enabledFilters: OF_ONE_PUBLISHER,
		colour: 1,
		picture: 0.1,
		logo: '/images/collections/mirovale/mirovale_border_mobile_logo.svg',
		cachePath: COLLECTION_MIROVALE_DATA_PATH
	}
};
