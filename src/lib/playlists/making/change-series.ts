import { playlistNow, tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { updatePlaylistSeries } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import type { Playlist } from '#lib/core/records.ts';

/** Both by `pathName`; what is added must be new to the playlist. */
export async function changeSeries(
	playlist: Playlist,
	{ add = [], remove = [] }: { add?: string[]; remove?: string[] }
): Promise<ApiResult> {
	const answer = await updatePlaylistSeries({ playlistId: playlist._id, add, remove });
	if (answer.error) return answer;
	const { series: _, ...now } = playlistNow(playlist);
	const seriesNumber = now.seriesNumber + add.length - remove.length;
	tellPlaylist({ ...now, seriesNumber }, 'changed');
	return answer;
}
