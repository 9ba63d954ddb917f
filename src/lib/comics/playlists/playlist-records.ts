/** Playlists as they were told of last, the same on every card and page. */
import { goto } from '$app/navigation';
import type { ApiResult } from '#lib/core/api/request.ts';
import { onChange, tell } from '#lib/core/changes.ts';
import type { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Page, Playlist } from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import { SharedRecords } from '#lib/core/shared-records.svelte.ts';

export const playlistRecords = new SharedRecords<Playlist>();

/** A list's record with what is known of the playlist since. */
export const playlistNow = (playlist: Playlist) =>
	playlistRecords.get(playlist._id, playlist) as Playlist;

/** Its page begins with what the card shows. */
export function openPlaylist(playlist: Playlist): Promise<void> {
	const { _id } = playlist;
	if (!playlistRecords.get(_id)._id) playlistRecords.learn(_id, playlist, performance.now());
	return goto(routes.playlist(_id));
}

/** For any list of playlists: what it tells counts everywhere. */
export const learnPlaylists =
	<Request>(load: (request: Request) => Promise<ApiResult<Page<Playlist>>>) =>
	async (request: Request): Promise<ApiResult<Page<Playlist>>> => {
		const askedAt = performance.now();
		const answer = await load(request);
		if (answer.error) return answer;
		for (const playlist of answer.data.page) playlistRecords.learn(playlist._id, playlist, askedAt);
		return answer;
	};

/** Shows what the service has of a playlist now, and tells the lists. */
export function tellPlaylist(
	playlist: Playlist,
	change: 'created' | 'changed' | 'deleted' | 'followed' | 'left'
): void {
	playlistRecords.learn(playlist._id, playlist, performance.now());
	tell('playlist', { playlist, change });
}

/**
 * Keeps a list true, until the returned function is called. `own` is one of the user's playlists and
 * of those that they follow.
 */
export const followPlaylists = (list: PagedList<Playlist>, { own = false } = {}) =>
	onChange('playlist', ({ playlist, change }) => {
		const joins = change === 'created' || change === 'followed';
		if (change === 'deleted' || (own && change === 'left')) list.remove(playlist._id);
		else if (own && joins) list.prepend(playlist);
	});
