import { get } from 'svelte/store';
import { followPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** None of them asks for both, as all of them do. */
export interface PlaylistKinds {
	created: boolean;
	followed: boolean;
}

const ALL_KINDS: PlaylistKinds = { created: true, followed: true };

/** The playlists that the signed-in user has made or follows. */
export class UserPlaylists {
	title = $state('');
	kinds = $state.raw(ALL_KINDS);
	view = $state('grid');
	readonly #all = this.#listOf(() => ({}));
	/** Those that fit what is asked for; all of them stay as they were below. */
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
		followPlaylists(list, { own: true });
		return list;
	}

	get list(): PagedList<Playlist> {
		return this.#narrowed ? this.#found : this.#all;
	}

	get isNarrowed(): boolean {
		return this.title !== '' || this.kinds.created !== this.kinds.followed;
	}

	/** Shows what fits the title and the kinds. */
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
