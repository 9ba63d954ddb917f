import { tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { updatePlaylist } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import type { Playlist } from '#lib/core/records.ts';
import { createOwnPlaylist } from './create-playlist.ts';

const FAILED: ApiResult<Playlist> = { error: true, data: '', statusCode: 0 };

/** What is written about a playlist, until the service has it. */
export class PlaylistForm {
	title = $state('');
	description = $state('');
	visibility = $state<'private' | 'public'>('private');
	/** A picked file, or the address of the stored one; empty without any. */
	cover = $state.raw<File | string>('');
	/** As the service has it: what failed half-way goes on from there. */
	#saved: Playlist | undefined;

	constructor(playlist?: Playlist) {
		if (!playlist) return;
		this.#saved = playlist;
		this.title = playlist.title;
		this.description = playlist.description ?? '';
		this.visibility = playlist.isPublic ? 'public' : 'private';
		this.cover = playlist.image ?? '';
	}

	async save(): Promise<ApiResult<Playlist>> {
		const words = {
			title: this.title,
			description: this.description,
			isPublic: this.visibility === 'public'
		};
		if (!this.#saved) {
			const created = await createOwnPlaylist(words);
			if (created.error) return created;
			this.#saved = created.data;
			if (!this.cover) return created;
		}

		const { _id: playlistId } = this.#saved;
		const image = await this.#storeCover(playlistId);
		if (image === undefined) return FAILED;
		const answer = await updatePlaylist({ playlistId, ...words, image });
		if (answer.error) return answer;
		this.#saved = { ...this.#saved, ...words, image };
		tellPlaylist(this.#saved, 'changed');
		return { ...answer, data: this.#saved };
	}

	/** Its address, or nothing when it was refused. A cover that is stored needn't be sent again. */
	async #storeCover(playlistId: string): Promise<string | undefined> {
		if (typeof this.cover === 'string') return this.cover;
		const { name, type } = this.cover;
		const picture = { src: this.cover, name, type };
		const address = await uploadFile(picture, false, `playlist/${playlistId}`);
		if (!isStored(address)) return undefined;
		return (this.cover = address);
	}
}
