import { get } from 'svelte/store';
import { emitPlaylistChange } from '#lib/comics/playlists/playlist-records.ts';
import { readPicture } from '#lib/comics/talk/composer/pictures.ts';
import type { PendingAttachment } from '#lib/comics/talk/posting.ts';
import { runFormAction } from '#lib/core/saving/actions.svelte.ts';
import { convert } from '#lib/core/api/responses.ts';
import { getPlaylist, updatePlaylist } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { openDraft, nextDraft, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { titleError } from '#lib/core/field-rules.ts';
import { cachedPlaylist } from '#lib/core/saving/cached-records.ts';
import type { Playlist } from '#lib/core/records.ts';
import { createOwnPlaylist } from './create-playlist.ts';

interface Fields {
	title: string;
	description: string;
	isPublic: boolean;
	cover: PendingAttachment | null;
}

const BLANK: Fields = { title: '', description: '', isPublic: false, cover: null };

const fieldsOf = ({ title, description = '', isPublic, image }: Playlist): Fields => ({
	title,
	description,
	isPublic,
	cover: image ? { src: image, name: image } : null
});

/** Form for creating or editing a playlist. Its input is kept as a draft. */
export class PlaylistForm {
	titleError = $state('');
	#saving = $state(false);
	#playlist: Playlist | undefined;
	#draft: Draft<Fields> = $state.raw()!;

	constructor(playlist?: Playlist) {
		if (playlist) {
			this.#change(playlist);
			void this.#refresh(playlist);
		} else this.#draft = nextDraft('playlist', BLANK);
	}

	get fields(): Fields {
		return this.#draft.fields;
	}

	/** Remains true if the user closes the form and opens it again during the request. */
	get saving(): boolean {
		return this.#saving || this.#draft.sending;
	}

	/** True while the selected cover image is being read. */
	get reading(): boolean {
		return this.#draft.reading;
	}

	chooseCover(file: File): void {
		const { fields } = this;
		this.#draft.receive(readPicture(file), (cover) => {
			if (cover) fields.cover = cover;
			else showNotice(get(t)('ctx.discussion.pictures.broken'));
			return cover !== undefined;
		});
	}

	discard(): void {
		this.#draft.discard();
	}

	/** Returns whether the playlist and its cover were saved. */
	async save(): Promise<boolean> {
		const missing = 'ctx.library.playlists.mapped_errors.title_empty';
		this.titleError = titleError(this.fields.title, missing);
		if (this.titleError) {
			showNotice(get(t)('common.form_error'));
			return false;
		}
		this.#saving = true;
		const saved = (this.#playlist || (await this.#create())) && (await this.#update());
		this.#saving = false;
		return saved;
	}

	#change(playlist: Playlist): void {
		this.#playlist = playlist;
		this.#draft = openDraft(`playlist ${playlist._id}`, () => fieldsOf(cachedPlaylist(playlist)));
	}

	/** Loads the current version, because another device may have changed the playlist. */
	async #refresh(playlist: Playlist): Promise<void> {
		const loading = getPlaylist(playlist._id);
		await this.#draft.ready;
		// Only drafts of earlier visits may be outdated. What the user types during the request must stay.
		if (this.#draft.empty) return;
		await loading;
		this.#change(playlist);
	}

	async #create(): Promise<boolean> {
		const made = await this.#draft.send(async ({ cover, ...words }) => {
			const created = await runFormAction({ save: () => createOwnPlaylist(words) });
			return created && { playlist: created.data, cover };
		});
		if (!made) return false;
		// Continues by editing the new playlist, because the cover can only be uploaded after the playlist
		// exists.
		this.#change(made.playlist);
		this.fields.cover = made.cover;
		return true;
	}

	async #update(): Promise<boolean> {
		if (this.#draft.empty) return true;
		const { _id } = this.#playlist!;
		const saved = await this.#draft.sendChanges(
			() => convert(getPlaylist(_id), fieldsOf),
			(fields) => runFormAction({ save: () => savePlaylist(_id, fields) })
		);
		return saved !== undefined;
	}
}

async function savePlaylist(playlistId: string, { cover, ...words }: Fields): Promise<ApiResult> {
	const image = cover ? await store(cover, playlistId) : '';
	if (image === undefined) return { error: true, data: '', statusCode: 0 };
	const answer = await updatePlaylist({ playlistId, ...words, image });
	if (!answer.error) emitPlaylistChange({ _id: playlistId, ...words, image }, 'changed');
	return answer;
}

/** Returns the URL of the uploaded cover, or undefined if the upload has failed. */
async function store({ src, name, type = '' }: PendingAttachment, playlistId: string) {
	if (isStored(src)) return src;
	const address = await uploadFile({ src, name, type }, false, `playlist/${playlistId}`);
	return isStored(address) ? address : undefined;
}
