import { get } from 'svelte/store';
import { followPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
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
	readonly list = new PagedList<Playlist>({
		limit: 24,
		sortValueOf: ({ createdAt }) => createdAt,
		load: (cursor) => {
			const { created, followed } = this.kinds;
			const kind = created ? 'created' : 'followed';
			return getUserPlaylists({
				...cursor,
				username: get(user).username ?? '',
				filter: { ...(this.title && { title: this.title }), ...(created !== followed && { kind }) }
			});
		}
	});

	constructor() {
		followPlaylists(this.list, { own: true });
	}

	get isNarrowed(): boolean {
		return this.title !== '' || this.kinds.created !== this.kinds.followed;
	}

	showAll(): void {
		this.title = '';
		this.show(ALL_KINDS);
	}

	show(kinds: PlaylistKinds): void {
		this.kinds = kinds;
		void this.list.reload();
	}
}
