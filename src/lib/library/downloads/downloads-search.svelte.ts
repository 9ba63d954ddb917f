import { fromStore } from 'svelte/store';
import { downloadedSeries } from '#lib/comics/downloads/downloads.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import { findDownloads, noFilters } from './find-downloads.ts';
import { LocalList } from '#lib/core/lists/local-list.svelte.ts';

const offline = fromStore(offlineNavigation);

/** Rows that fit on a phone's screen. They are rendered first, the other rows a moment later. */
const SCREENFUL = 6;

export class DownloadsSearch {
	text = $state('');
	/** Ignored offline, because the filter button is hidden then. */
	filters = $state.raw(noFilters());

	readonly #found = $derived.by(() => {
		const all = downloadedSeries();
		return all && findDownloads(all, this.text, offline.current ? noFilters() : this.filters);
	});
	readonly list = new LocalList(() => this.#found, SCREENFUL);

	/** Whether there are downloads, but none matches the search. */
	get noMatches(): boolean {
		return this.#found?.length === 0 && downloadedSeries()?.length !== 0;
	}
}
