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

/** Number of series rendered initially, which fills the screen of a phone. */
const BELOW_BANNER = 6;

interface Options {
	view: 'grid' | 'rows';
	/** Title languages that the search includes. */
	languages: readonly (keyof Title)[];
}

/** State of a playlist's page: the playlist, filters and view. */
export class OpenPlaylist {
	readonly id: string;
	readonly #languages: Options['languages'];
	view = $state<Options['view']>('grid');
	text = $state('');
	tags = $state.raw(NO_TAGS);
	/** "gone" if the playlist was deleted or is private, "unknown" if the request has failed. */
	failure = $state<'gone' | 'unknown'>();

	/** The cached record contains at least the name; the series are loaded by this class. */
	readonly record = $derived.by(() => {
		this.#refreshWhileShown();
		const known = playlists.get(this.id);
		return known._id ? (known as Playlist) : undefined;
	});
	readonly series: readonly Serie[] | undefined = $derived(this.record?.series);
	/** False while series that the user has just added are being loaded. */
	readonly hasAll = $derived(this.series?.length === (this.record?.seriesNumber ?? 0));
	readonly isFiltered = $derived(
		[this.text, this.tags.categories, this.tags.genres].some(({ length }) => length > 0)
	);
	readonly #found = $derived.by(() =>
		this.series && this.isFiltered
			? fittingSeries(this.series, this.text, this.tags, this.#languages)
			: this.series
	);
	/**
	 * Filtered series. Each search creates a new list, which starts at the top; series added to the
	 * playlist appear in the current list.
	 */
	readonly list = $derived.by(() => {
		void [this.text, this.tags];
		return new LocalList(() => this.#found, BELOW_BANNER);
	});
	readonly #user = fromStore(user);
	/** True while the series have to be loaded again. */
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

	/** Adding series is disabled while filters are active, because the new ones might be hidden. */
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
