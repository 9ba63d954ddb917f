/** Opens playlists and keeps lists of playlists up to date. */
import { goto } from '$app/navigation';
import { subscribeWeakly, emit } from '#lib/core/saving/events.ts';
import type { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { playlists } from '#lib/core/saving/cached-records.ts';
import type { Playlist } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';

/** Caches the list's record, so that the playlist's page can display it while loading. */
export function openPlaylist(playlist: Playlist, inLibrary = false): Promise<void> {
	const { _id } = playlist;
	if (!playlists.get(_id)._id) playlists.store(_id, playlist, performance.now());
	return goto(inLibrary ? routes.libraryPlaylist(_id) : routes.playlist(_id));
}

/** Updates the cached playlist and notifies lists. `news` only needs the changed fields. */
export function emitPlaylistChange(
	news: Partial<Playlist> & Pick<Playlist, '_id'>,
	change: 'created' | 'changed' | 'deleted' | 'followed' | 'left'
): void {
	playlists.store(news._id, news, performance.now());
	emit('playlist', { playlist: playlists.get(news._id) as Playlist, change });
}

/**
 * Keeps a list of playlists up to date; call it in the list's constructor. `own` marks the list of
 * created and followed playlists. Other lists are reloaded, because their filters may depend on the
 * changed fields.
 */
export const subscribeToPlaylists = (list: PagedList<Playlist>, { own = false } = {}) =>
	subscribeWeakly(list, 'playlist', ({ playlist, change }) => {
		if (change === 'deleted' || (own && change === 'left')) list.remove(playlist._id);
		else if (own && change !== 'changed') list.prepend(playlist);
		else if (!own && (change === 'created' || change === 'changed')) list.markStale();
	});
