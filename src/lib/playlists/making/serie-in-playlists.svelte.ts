import { get } from 'svelte/store';
import { SvelteSet } from 'svelte/reactivity';
import { followPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { act } from '#lib/core/act.svelte.ts';
import { getSeriePlaylists, getUserPlaylists } from '#lib/core/api/catalogue.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { Playlist, Sort } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { changeSeries } from './change-series.ts';

const NEWEST: Sort = { field: 'createdAt', direction: 'desc' };
const sortValueOf = ({ createdAt }: Playlist) => createdAt;

/** The playlists that the user has made, and which of them hold a series. */
export class SerieInPlaylists {
	readonly playlists: PagedList<Playlist>;
	readonly #pathName: string;
	/** Everybody's playlists with the series. */
	readonly #holding: PagedList<Playlist>;
	/** Ids. */
	readonly #ticked = new SvelteSet<string>();

	constructor(pathName: string) {
		this.#pathName = pathName;
		const { username = '' } = get(user);
		this.#holding = new PagedList({
			limit: 100,
			sortValueOf,
			load: (cursor) => getSeriePlaylists({ ...cursor, pathName, sort: NEWEST })
		});
		this.playlists = new PagedList({
			limit: 12,
			sortValueOf,
			load: async (cursor) => {
				const request = { ...cursor, username, sort: NEWEST, filter: { kind: 'created' } };
				const [answer] = await Promise.all([getUserPlaylists(request), this.#holding.more()]);
				if (answer.error) return answer;
				const known = await this.#tickBackTo(answer.data.page.at(-1)?.createdAt);
				return known ? answer : { error: true, data: '', statusCode: 0 };
			}
		});
		followPlaylists(this.playlists, { own: true });
	}

	holds = ({ _id }: Playlist) => this.#ticked.has(_id);

	toggle(playlist: Playlist): void {
		const { _id } = playlist;
		const held = this.holds(playlist);
		const tick = (holds: boolean) =>
			holds ? this.#ticked.add(_id) : void this.#ticked.delete(_id);
		void act(`playlist ${_id} ${this.#pathName}`, {
			toggles: true,
			show: () => {
				tick(!held);
				return () => tick(held);
			},
			save: () => changeSeries(playlist, { [held ? 'remove' : 'add']: [this.#pathName] })
		});
	}

	/** Both lists begin with the newest: rows must not show before it is known what they hold. */
	async #tickBackTo(oldest = ''): Promise<boolean> {
		const holding = this.#holding;
		const isReached = () => holding.complete || (holding.items.at(-1)?.createdAt ?? '') < oldest;
		while (!holding.error && !isReached()) await holding.more();
		for (const { _id } of holding.items) this.#ticked.add(_id);
		return !holding.error;
	}
}
