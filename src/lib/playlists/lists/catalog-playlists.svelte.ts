import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { searchPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist, Sort } from '#lib/core/records.ts';

/** Public playlists of all users, sorted by title. */
export class CatalogPlaylists {
	title = $state('');
	direction = $state<Sort['direction']>('asc');
	/** Only shows playlists of the platform and of publishers. */
	official = $state(true);
	view = $state('rows');
	readonly list = new PagedList<Playlist>({
		limit: 24,
		sortValueOf: ({ title }) => title,
		load: (cursor) =>
			searchPlaylists({
				...cursor,
				sort: { field: 'title', direction: this.direction },
				filter: { official: this.official, ...(this.title && { title: this.title }) }
			})
	});

	constructor() {
		subscribeToPlaylists(this.list);
	}
}
