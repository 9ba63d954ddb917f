import { get } from 'svelte/store';
import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** If both are false, playlists of both kinds are displayed, as if both were true. */
export interface PlaylistKinds {
	created: boolean;
	followed: boolean;
}

const ALL_KINDS: PlaylistKinds = { created: true, followed: true };

/** Playlists that the signed-in user has created or follows. */
export class UserPlaylists {
	title = $state('');
	kinds = $state.raw(ALL_KINDS);
	view = $state('grid');
	readonly #all = this.#listOf(() => ({}));
	/** Search results, kept separately from the complete list. */
	readonly #found = this.#listOf(() => {
		const { created, followed } = this.kinds;
		const kind = created ? 'created' : 'followed';
		return { ...(this.title && { title: this.title }), ...(created !== followed && { kind }) };
	});
	#narrowed = $state(false);

	#listOf(filterOf: () => { title?: string; kind?: string }): PagedList<Playlist> {
		const list = new PagedList<Playlist>({
			limit: 24,
			sortValueOf: ({ createdAt }) => createdAt,
			load: (cursor) =>
				getUserPlaylists({
					...cursor,
					username: get(user).username ?? '',
					filter: filterOf()
				})
		});
		subscribeToPlaylists(list, { own: true });
		return list;
	}

	get list(): PagedList<Playlist> {
		return this.#narrowed ? this.#found : this.#all;
	}

	get isNarrowed(): boolean {
		return this.title !== '' || this.kinds.created !== this.kinds.followed;
	}

	/** Applies the search text and the filter. */
	find(): void {
		this.#narrowed = this.isNarrowed;
		if (this.#narrowed) void this.#found.reload();
	}

	showAll(): void {
		this.title = '';
		this.show(ALL_KINDS);
	}

	show(kinds: PlaylistKinds): void {
		this.kinds = kinds;
		this.find();
	}
}
