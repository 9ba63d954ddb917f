import { get } from 'svelte/store';
import { tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { createPlaylist } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** Makes a playlist of the user's, still without series; it shows at once wherever theirs are listed. */
export async function createOwnPlaylist(
	words: Pick<Playlist, 'title' | 'description' | 'image' | 'isPublic'>
): Promise<ApiResult<Playlist>> {
	const answer = await createPlaylist(words);
	if (answer.error) return answer;
	const { _id, username: name = '', profileImage } = get(user);
	const playlist: Playlist = {
		...answer.data,
		...words,
		createdBy: { _id, entityKind: 'User', name, profileImage }
	};
	tellPlaylist(playlist, 'created');
	return { ...answer, data: playlist };
}
