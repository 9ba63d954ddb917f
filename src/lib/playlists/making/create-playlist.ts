import { get } from 'svelte/store';
import { tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { createPlaylist, getUserPlaylists } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { once } from '#lib/core/saving/once.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** Makes a playlist of the user's, still without series; it shows at once wherever theirs are listed. */
export async function createOwnPlaylist(
	words: Pick<Playlist, 'title' | 'description' | 'image' | 'isPublic'>
): Promise<ApiResult<Playlist>> {
	const { _id, username: name = '', profileImage } = get(user);
	const answer = await once('playlist', 'new', JSON.stringify(words), {
		save: () => createPlaylist(words),
		latest: () =>
			getUserPlaylists({
				username: name,
				limit: 5,
				sort: { field: 'createdAt', direction: 'desc' },
				filter: { kind: 'created' }
			}),
		isIt: ({ title, seriesNumber }) => title === words.title && seriesNumber === 0
	});
	if (answer.error) return answer;
	const playlist: Playlist = {
		...answer.data,
		...words,
		createdBy: { _id, entityKind: 'User', name, profileImage }
	};
	tellPlaylist(playlist, 'created');
	return { ...answer, data: playlist };
}
