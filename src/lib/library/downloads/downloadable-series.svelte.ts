import { downloadedSerie } from '#lib/comics/downloads/downloads.ts';
import { noCategoryFilters, type CategoryFilters } from '../CategoryFilterPopup.svelte';
import { dropEmptyValues } from '#lib/core/helpers.ts';
import { OwnSeries } from '../own-series.svelte.ts';

export type DownloadSection = 'purchases' | 'subscription';

const SECTION_FILTERS = {
	purchases: { purchased: true },
	subscription: { subscription: true }
} satisfies Record<DownloadSection, object>;

export class DownloadableSeries {
	filters: CategoryFilters = $state.raw(noCategoryFilters());
	readonly list: OwnSeries;

	constructor(section: DownloadSection) {
		this.list = new OwnSeries({
			filter: () => ({
				...SECTION_FILTERS[section],
				...dropEmptyValues({ categories: this.filters.categories })
			}),
			shows: ({ pathName }) =>
				!this.filters.onlyDownloaded || downloadedSerie(pathName) !== undefined
		});
	}

	filter(filters: CategoryFilters): void {
		this.filters = filters;
		void this.list.reload();
	}
}
