import { get } from 'svelte/store';
import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist } from '#lib/core/records.ts';
import { userLibrary } from '#lib/core/stores.ts';
import { ShelfTabs } from './shelf/shelf-tabs.svelte.ts';

export class UserLibrary extends ShelfTabs {
	playlistTitle = $state('');
	readonly playlists: PagedList<Playlist>;

	constructor(username: string) {
		const { format, view } = get(userLibrary);
		super({
			username,
			view,
			parameter: 'currentActiveTab',
			tabs: ['digital', 'paper', 'playlist'],
			first: format
		});
		this.playlists = new PagedList({
			limit: 24,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) =>
				getUserPlaylists({
					...cursor,
					username,
					filter: this.playlistTitle ? { title: this.playlistTitle } : {}
				})
		});
		subscribeToPlaylists(this.playlists, { own: this.shelf.isOwn });
		// A change of the view in the library's settings applies at once.
		$effect(() => userLibrary.subscribe(({ view }) => (this.shelf.view = view)));
	}
}
