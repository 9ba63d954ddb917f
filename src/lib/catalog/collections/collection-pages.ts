import {
	sectionsWithout,
	type FilterSectionKey
} from '#lib/comics/filters/AdvancedSearchFiltersPopup.svelte';
import { COLLECTION_MIROVALE_DATA_PATH } from '#lib/core/files.ts';

interface CollectionPage {
	enabledFilters: readonly FilterSectionKey[];
	colourOpacity?: number;
	pictureOpacity?: number;
	/** Replaces the collection's own logo on the banner. */
	logo?: string;
	cachePath?: string;
}

const OF_ONE_CATEGORY = sectionsWithout('categories');
const OF_ONE_PUBLISHER = sectionsWithout('categories', 'editor');

/**
 * By kind of collection. The "subscription" collection isn't listed, it has a page component of its own.
 */
export const COLLECTION_PAGES: Partial<Record<string, CollectionPage>> = {
	manga: { enabledFilters: OF_ONE_CATEGORY, colourOpacity: 1 },
	tuonoblu: { enabledFilters: OF_ONE_PUBLISHER, colourOpacity: 1 },
	lanterna: { enabledFilters: OF_ONE_PUBLISHER, colourOpacity: 1 },
	girandola: { enabledFilters: OF_ONE_PUBLISHER, colourOpacity: 1, pictureOpacity: 0.7 },
	comics: { enabledFilters: OF_ONE_CATEGORY },
	italiano: { enabledFilters: OF_ONE_CATEGORY, colourOpacity: 0.5, pictureOpacity: 0.04 },
	kessandra: { enabledFilters: sectionsWithout(), colourOpacity: 1, pictureOpacity: 0.2 },
	mirovale: {
		enabledFilters: OF_ONE_PUBLISHER,
		colourOpacity: 1,
		pictureOpacity: 0.1,
		logo: '/images/collections/mirovale/mirovale_border_mobile_logo.svg',
		cachePath: COLLECTION_MIROVALE_DATA_PATH
	}
};
