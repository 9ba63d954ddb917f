import { downloadedSeries } from '#lib/comics/downloads/downloads.ts';
import { findDownloads, noFilters } from './find-downloads.ts';
import { WholeList } from './whole-list.svelte.ts';

/** The series on the device, and what is looked for among them. */
export class DownloadsSearch {
	text = $state('');
	filters = $state.raw(noFilters());

	readonly #found = $derived.by(() => {
		const all = downloadedSeries();
		return all && findDownloads(all, this.text, this.filters);
	});
	readonly list = new WholeList(() => this.#found);
}
