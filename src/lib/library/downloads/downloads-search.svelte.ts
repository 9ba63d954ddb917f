import { noFilters } from './find-downloads.ts';

/** What the list of stored series is asked for; it is there again for whoever comes back. */
export class DownloadsSearch {
	text = $state('');
	filters = $state.raw(noFilters());
}
