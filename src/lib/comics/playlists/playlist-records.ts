/** Playlists as they are now, and who lists them. */
import { goto } from '$app/navigation';
import { subscribeWeakly, emit } from '#lib/core/saving/events.ts';
import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { playlists } from '#lib/core/saving/cached-records.ts';
import type { Playlist } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';

/** Its page, or the one in the user's library, begins with what the card shows. */
export function openPlaylist(playlist: Playlist, inLibrary = false): Promise<void> {
	const { _id } = playlist;
	if (!playlists.get(_id)._id) playlists.store(_id, playlist, performance.now());
	return goto(inLibrary ? routes.libraryPlaylist(_id) : routes.playlist(_id));
}

/** Shows what has become of a playlist, once the service has it; of one that is known, what is new. */
export function emitPlaylistChange(
	news: Partial<Playlist> & Pick<Playlist, '_id'>,
	change: 'created' | 'changed' | 'deleted' | 'followed' | 'left'
): void {
	playlists.store(news._id, news, performance.now());
	emit('playlist', { playlist: playlists.get(news._id) as Playlist, change });
}

/**
 * Keeps a list true, from its constructor. `own` is one of the user's playlists and of those that they
 * follow; what others hold may depend on what a playlist says, and on its series.
 */
export const followPlaylists = (list: PagedList<Playlist>, { own = false } = {}) =>
	subscribeWeakly(list, 'playlist', ({ playlist, change }) => {
		if (change === 'deleted' || (own && change === 'left')) list.remove(playlist._id);
		else if (own && change !== 'changed') list.prepend(playlist);
		else if (!own && (change === 'created' || change === 'changed')) list.markStale();
	});
