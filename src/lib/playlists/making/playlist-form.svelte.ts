import { get } from 'svelte/store';
import { tellPlaylist } from '#lib/comics/playlists/playlist-records.ts';
import { readPicture } from '#lib/comics/talk/composer/pictures.ts';
import type { PendingAttachment } from '#lib/comics/talk/posting.ts';
import { attempt } from '#lib/core/saving/act.svelte.ts';
import { convert } from '#lib/core/api/answers.ts';
import { getPlaylist, updatePlaylist } from '#lib/core/api/catalogue.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { isStored, uploadFile } from '#lib/core/api/upload.ts';
import { draftOf, nextDraftOf, type Draft } from '#lib/core/saving/drafts.svelte.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { titleError } from '#lib/core/field-rules.ts';
import { playlistNow } from '#lib/core/saving/records-now.ts';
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

/** What is written about a playlist, new or changed, until the service has it. */
export class PlaylistForm {
	titleError = $state('');
	#saving = $state(false);
	#playlist: Playlist | undefined;
	#draft: Draft<Fields> = $state.raw()!;

	constructor(playlist?: Playlist) {
		if (playlist) {
			this.#change(playlist);
			// Another device may have changed it since the page was loaded.
			void getPlaylist(playlist._id).then(() => this.#change(playlist));
		} else this.#draft = nextDraftOf('playlist', BLANK);
	}

	get fields(): Fields {
		return this.#draft.fields;
	}

	/** Also for whoever has left it and comes back before it goes. */
	get saving(): boolean {
		return this.#saving || this.#draft.sending;
	}

	/** The cover is still being read. */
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

	forget(): void {
		this.#draft.forget();
	}

	/** Tells whether the service has all of it. */
	async save(): Promise<boolean> {
		const missing = 'ctx.library.playlists.mapped_errors.title_empty';
		this.titleError = titleError(this.fields.title, missing);
		if (this.titleError) return false;
		this.#saving = true;
		const saved = (this.#playlist || (await this.#create())) && (await this.#update());
		this.#saving = false;
		return saved;
	}

	#change(playlist: Playlist): void {
		this.#playlist = playlist;
		this.#draft = draftOf(`playlist ${playlist._id}`, () => fieldsOf(playlistNow(playlist)));
	}

	async #create(): Promise<boolean> {
		const made = await this.#draft.send(async ({ cover, ...words }) => {
			const created = await attempt({ save: () => createOwnPlaylist(words) });
			return created && { playlist: created.data, cover };
		});
		if (!made) return false;
		// A cover is stored with its playlist, and whatever becomes of it, that is made.
		this.#change(made.playlist);
		this.fields.cover = made.cover;
		return true;
	}

	async #update(): Promise<boolean> {
		if (this.#draft.empty) return true;
		const { _id } = this.#playlist!;
		const saved = await this.#draft.sendChanges(
			() => convert(getPlaylist(_id), fieldsOf),
			(fields) => attempt({ save: () => savePlaylist(_id, fields) })
		);
		return saved !== undefined;
	}
}

async function savePlaylist(playlistId: string, { cover, ...words }: Fields): Promise<ApiResult> {
	const image = cover ? await store(cover, playlistId) : '';
	if (image === undefined) return { error: true, data: '', statusCode: 0 };
	const answer = await updatePlaylist({ playlistId, ...words, image });
	if (!answer.error) tellPlaylist({ _id: playlistId, ...words, image }, 'changed');
	return answer;
}

/** The cover's address, or nothing when it was refused. */
async function store({ src, name, type = '' }: PendingAttachment, playlistId: string) {
	if (isStored(src)) return src;
	const address = await uploadFile({ src, name, type }, false, `playlist/${playlistId}`);
	return isStored(address) ? address : undefined;
}
