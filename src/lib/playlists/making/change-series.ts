import { emitPlaylistChange } from '#lib/comics/playlists/playlist-records.ts';
import { seriesIndex } from '#lib/comics/series-index/series-index.ts';
import { updatePlaylistSeries } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { cachedPlaylist } from '#lib/core/saving/cached-records.ts';
import type { Playlist } from '#lib/core/records.ts';

/** `add` and `remove` contain path names. Series in `add` must not be in the playlist yet. */
export async function changeSeries(
	playlist: Playlist,
	{ add = [], remove = [] }: { add?: string[]; remove?: string[] }
): Promise<ApiResult> {
	const answer = await updatePlaylistSeries({ playlistId: playlist._id, add, remove });
	if (answer.error) return answer;
	const { _id, seriesNumber, series } = cachedPlaylist(playlist);
	const kept = series?.filter(({ pathName }) => !remove.includes(pathName));
	const added = add.flatMap((pathName) => seriesIndex.get(pathName) ?? []);
	const news = {
		seriesNumber: seriesNumber + add.length - remove.length,
		...(kept && { series: [...kept, ...added] })
	};
	emitPlaylistChange({ _id, ...news }, 'changed');
	return answer;
}
