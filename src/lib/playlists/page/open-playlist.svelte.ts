import { fromStore, get } from 'svelte/store';
import { emitPlaylistChange } from '#lib/comics/playlists/playlist-records.ts';
import { runAction, isRunning } from '#lib/core/saving/actions.svelte.ts';
import { followPlaylist, getPlaylist } from '#lib/core/api/catalogue.ts';
import { refreshWhileShown } from '#lib/core/lists/refresh-while-shown.svelte.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { playlists } from '#lib/core/saving/cached-records.ts';
import type { Playlist, Serie, Title, UserSummary } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';
import { LocalList } from '#lib/core/lists/local-list.svelte.ts';
import { NO_TAGS } from '../series/CategoryGenreFilterPopup.svelte';
import { fittingSeries } from '../series/fitting-series.ts';

/** So many series a phone has room for when the page opens. */
const BELOW_BANNER = 6;

interface Options {
	view: 'grid' | 'rows';
	/** Which titles the search looks at. */
	languages: readonly (keyof Title)[];
}

/** A playlist that a page shows, and what of it the page shows. */
export class OpenPlaylist {
	readonly id: string;
	readonly #languages: Options['languages'];
	view = $state<Options['view']>('grid');
	text = $state('');
	tags = $state.raw(NO_TAGS);
	/** Nobody may see it any more, or the service couldn't tell. */
	failure = $state<'gone' | 'unknown'>();

	/** Cards and lists have told its name already, the service tells its series. */
	readonly record = $derived.by(() => {
		this.#refreshWhileShown();
		const known = playlists.get(this.id);
		return known._id ? (known as Playlist) : undefined;
	});
	readonly series: readonly Serie[] | undefined = $derived(this.record?.series);
	/** False also while the service is still to tell of those that the user has just put in. */
	readonly hasAll = $derived(this.series?.length === (this.record?.seriesNumber ?? 0));
	readonly isFiltered = $derived(
		[this.text, this.tags.categories, this.tags.genres].some(({ length }) => length > 0)
	);
	readonly #found = $derived.by(() =>
		this.series && this.isFiltered
			? fittingSeries(this.series, this.text, this.tags, this.#languages)
			: this.series
	);
	/** Another question is answered from its beginning; what is added to the playlist joins the list. */
	readonly list = $derived.by(() => {
		void [this.text, this.tags];
		return new LocalList(() => this.#found, BELOW_BANNER);
	});
	readonly #user = fromStore(user);
	/** The service is still to tell of its series. */
	#outdated = $state(true);
	readonly #refreshWhileShown = refreshWhileShown(
		() => this.#outdated,
		() => this.read()
	);

	constructor(id: string, { view, languages }: Options) {
		this.id = id;
		this.view = view;
		this.#languages = languages;
		subscribeWeakly(this, 'playlist', ({ playlist, change }) => {
			if (playlist._id !== id) return;
			if (change === 'changed') this.#outdated = true;
			if (change === 'deleted') this.failure = 'gone';
		});
	}

	showAll(): void {
		this.text = '';
		this.tags = NO_TAGS;
	}

	get isMine(): boolean {
		const { entityKind, _id } = this.record?.createdBy ?? {};
		return entityKind === 'User' && _id !== undefined && _id === this.#user.current._id;
	}

	/** A new series would not show among those that fit a search. */
	get canAdd(): boolean {
		return this.isMine && !this.isFiltered;
	}

	async read(): Promise<void> {
		this.failure = undefined;
		this.#outdated = false;
		const answer = await getPlaylist(this.id);
		if (answer.error) this.failure = answer.statusCode === 404 ? 'gone' : 'unknown';
	}

	get following(): boolean {
		return isRunning(`follow playlist ${this.id}`);
	}

	async toggleFollow(): Promise<void> {
		const { isFollowed = false } = this.record ?? {};
		const done = await runAction(`follow playlist ${this.id}`, {
			toggles: true,
			save: () =>
				followPlaylist({ playlistId: this.id, action: isFollowed ? 'unfollow' : 'follow' })
		});
		if (!done || !this.record) return;
		const { _id = '', username = '', profileImage } = get(user);
		const others = (this.record.followers ?? []).filter((one) => one._id !== _id);
		const me: UserSummary[] = isFollowed ? [] : [{ _id, username, profileImage }];
		const changes = { isFollowed: !isFollowed, followers: [...others, ...me] };
		emitPlaylistChange({ _id: this.id, ...changes }, isFollowed ? 'left' : 'followed');
	}
}
