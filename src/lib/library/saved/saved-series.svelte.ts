import { dropEmptyValues } from '#lib/core/helpers.ts';
import { OwnSeries } from '../own-series.svelte.ts';

/** The user's series that contain bookmarks. */
export class SavedSeries {
	title = $state('');
	readonly list = new OwnSeries({
		limit: 100,
		filter: () => dropEmptyValues({ seriesTitle: this.title }),
		shows: ({ userData }) => Boolean(userData.bookmarks?.length)
	});
}
