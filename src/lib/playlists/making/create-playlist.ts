import { get } from 'svelte/store';
import { emitPlaylistChange } from '#lib/comics/playlists/playlist-records.ts';
import { createPlaylist, getUserPlaylists } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { createOnce } from '#lib/core/saving/create-once.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

type Words = Pick<Playlist, 'title' | 'description' | 'image' | 'isPublic'>;

const isSame = (one: Words, other: Words) =>
	one.title.trim() === other.title.trim() &&
	(one.description ?? '') === (other.description ?? '') &&
	one.isPublic === other.isPublic;

/** Creates an empty playlist of the signed-in user and adds it to all lists. */
export async function createOwnPlaylist(words: Words): Promise<ApiResult<Playlist>> {
	const { _id, username: name = '', profileImage } = get(user);
	const answer = await createOnce('playlist', 'new', JSON.stringify(words), {
		list: ({ direction, ...cursor }) =>
			getUserPlaylists({
				...cursor,
				username: name,
				sort: { field: 'createdAt', direction },
				filter: { kind: 'created' }
			}),
		prepare: async () => words,
		save: createPlaylist,
		isIt: ({ seriesNumber, ...entry }) => seriesNumber === 0 && isSame(entry, words)
	});
	if (answer.error) return answer;
	const playlist: Playlist = {
		...answer.data,
		...words,
		createdBy: { _id, entityKind: 'User', name, profileImage }
	};
	emitPlaylistChange(playlist, 'created');
	return { ...answer, data: playlist };
}
