import { get } from 'svelte/store';
import { tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { createPlaylist, updatePlaylist } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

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
			const created = await createPlaylist(words);
			if (created.error) return created;
			const { _id, username: name = '', profileImage } = get(user);
			const createdBy = { _id, name, profileImage, entityKind: 'User' } as const;
			this.#keep({ ...created.data, ...words, createdBy }, 'created');
			if (!this.cover) return { ...created, data: this.#saved! };
		}

		const image = await this.#storeCover(this.#saved!._id);
		if (image === undefined) return FAILED;
		const answer = await updatePlaylist({ playlistId: this.#saved!._id, ...words, image });
		if (answer.error) return answer;
		this.#keep({ ...this.#saved!, ...words, image }, 'changed');
		return { ...answer, data: this.#saved! };
	}

	#keep(playlist: Playlist, change: 'created' | 'changed'): void {
		this.#saved = playlist;
		tellPlaylist(playlist, change);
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
