import { untrack } from 'svelte';
import { get } from 'svelte/store';
import { SvelteMap } from 'svelte/reactivity';
import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { runFormAction } from '#lib/core/saving/actions.svelte.ts';
import { getSeriePlaylists, getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist, Sort } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { enqueue } from '#lib/core/saving/task-queue.ts';
import { changeSeries } from './change-series.ts';

const NEWEST: Sort = { field: 'createdAt', direction: 'desc' };
/** Page size. Some series are in thousands of playlists. */
const MANY = 500;
const sortValueOf = ({ createdAt }: Playlist) => createdAt;

/** The user's own playlists, and whether they contain a series. */
export class SerieInPlaylists {
	readonly playlists: PagedList<Playlist>;
	/** Playlists of all users that contain the series. */
	readonly holding: PagedList<Playlist>;
	readonly #pathName: string;
	/** Changes made by the user, by playlist ID. */
	readonly #changed = new SvelteMap<string, boolean>();

	/** Must be created while a component initialises. */
	constructor(pathName: string) {
		this.#pathName = pathName;
		const { username = '' } = get(user);
		this.holding = new PagedList({
			limit: 100,
			sortValueOf,
			load: (cursor) => getSeriePlaylists({ ...cursor, pathName, sort: NEWEST })
		});
		this.playlists = new PagedList({
			limit: 12,
			sortValueOf,
			load: (cursor) =>
				getUserPlaylists({ ...cursor, username, sort: NEWEST, filter: { kind: 'created' } })
		});
		subscribeToPlaylists(this.playlists, { own: true });
		$effect(() => {
			const { loading, error, ready } = this.holding;
			if (loading || error) return;
			const isAsked = !ready || this.playlists.items.some((one) => this.holds(one) === undefined);
			if (isAsked) untrack(() => void this.holding.more(ready ? MANY : undefined));
		});
	}

	/**
	 * Whether a playlist contains the series; undefined until known. Both lists are sorted by date, so the
	 * checkboxes are filled from the top while further pages are loading.
	 */
	holds = ({ _id, createdAt = '' }: Playlist): boolean | undefined => {
		const { complete, items } = this.holding;
		const isPassed = complete || (items.at(-1)?.createdAt ?? createdAt) < createdAt;
		return (
			this.#changed.get(_id) ??
			(items.some((one) => one._id === _id) || (isPassed ? false : undefined))
		);
	};

	/** Requests for the same playlist are queued, so that the user can toggle it while one is pending. */
	toggle(playlist: Playlist): void {
		const { _id } = playlist;
		const name = `playlist ${_id} ${this.#pathName}`;
		const held = this.holds(playlist);
		if (held === undefined) return;
		void runFormAction({
			show: () => {
				this.#changed.set(_id, !held);
				return () => this.#changed.set(_id, held);
			},
			save: () =>
				enqueue(name, () => changeSeries(playlist, { [held ? 'remove' : 'add']: [this.#pathName] }))
		});
	}
}
