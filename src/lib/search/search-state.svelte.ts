import { getVorlanRecommendations } from '#lib/core/api/app.ts';
import {
	searchPublicEditors,
	searchPublicPlaylists,
	searchUsers
} from '#lib/core/api/catalogue.ts';
import { createTagList } from '#lib/comics/filters/tag-list.ts';
import { subscribeToPlaylists } from '#lib/comics/playlists/playlist-records.ts';
import { SeriesResults } from '#lib/comics/series-index/series-results.svelte.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Playlist } from '#lib/core/records.ts';
import { ComicsSearch } from './comics-search.svelte.ts';
import { TextList } from './text-list.svelte.ts';

export const SEARCH_TABS = ['explore', 'comics', 'editors', 'users', 'playlists'] as const;
export type SearchTab = (typeof SEARCH_TABS)[number];

/** State of the search page: the text and one list per tab. Only the visible tab searches. */
export class SearchState {
	readonly comics = new ComicsSearch();
	readonly editors = new TextList({
		search: searchPublicEditors,
		requestFor: (name) => (name ? { filter: { name } } : {}),
		sortValueOf: ({ name }) => name
	});
	readonly users = new TextList({
		search: searchUsers,
		requestFor: (username) => (username ? { filter: { username } } : {}),
		sortValueOf: ({ lastActivity }) => lastActivity
	});
	readonly playlists = new TextList<Playlist>({
		search: searchPublicPlaylists,
		requestFor: (title) => ({
			sort: { field: 'title', direction: 'asc' },
			filter: title ? { title } : { official: true }
		}),
		sortValueOf: ({ title }) => title
	});

	/** Content of the explore tab: promotions, categories and suggestions. */
	readonly promotions = new SeriesResults();
	readonly categories = createTagList('category');
	readonly suggestions = new PagedList({
		limit: 15,
		load: getVorlanRecommendations,
		idOf: ({ pathName }) => pathName
	});

	#tab = $state<SearchTab>('explore');
	#text = $state('');

	constructor() {
		subscribeToPlaylists(this.playlists.list);
	}

	get tab(): SearchTab {
		return this.#tab;
	}

	set tab(tab: SearchTab) {
		this.#tab = tab;
		if (tab !== 'explore') this[tab].find(this.#text);
	}

	get text(): string {
		return this.#text;
	}

	set text(text: string) {
		this.#text = text;
		if (this.#tab !== 'explore') this[this.#tab].find(text);
		// Typing on the explore tab starts a search for series.
		else if (text) this.tab = 'comics';
	}
}
