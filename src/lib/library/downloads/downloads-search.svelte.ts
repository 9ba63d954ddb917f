import { fromStore } from 'svelte/store';
import { downloadedSeries } from '#lib/comics/downloads/downloads.ts';
import { offlineNavigation } from '#lib/core/stores.ts';
import { findDownloads, noFilters } from './find-downloads.ts';
import { LocalList } from '#lib/core/lists/local-list.svelte.ts';

const offline = fromStore(offlineNavigation);

/** As many rows as a phone shows. */
const SCREENFUL = 6;

/** The series on the device, and what is looked for among them. */
export class DownloadsSearch {
	text = $state('');
	/** Without a network they can't be seen, and don't count. */
	filters = $state.raw(noFilters());

	readonly #found = $derived.by(() => {
		const all = downloadedSeries();
		return all && findDownloads(all, this.text, offline.current ? noFilters() : this.filters);
	});
	readonly list = new LocalList(() => this.#found, SCREENFUL);

	/** There are some, but none that was looked for. */
	get inVain(): boolean {
		return this.#found?.length === 0 && downloadedSeries()?.length !== 0;
	}
}
