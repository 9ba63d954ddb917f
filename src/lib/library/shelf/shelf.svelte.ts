import { get } from 'svelte/store';
import { cachingUserData } from '#lib/comics/serie/user-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { Cursor, LibraryEntry, LibraryUserData } from '#lib/core/records.ts';
import { libraryIdOf } from '#lib/core/series.ts';
import { user } from '#lib/core/stores.ts';
import {
	librarySortFilters,
	noLibraryFilters,
	readLibraryFilters,
	matchesFilters,
	toRequest,
	writeLibraryFilters,
	type LibraryFilters,
	type ShelfFormat
} from './library-filters.ts';

export interface ShelfOptions {
	username: string;
	format?: ShelfFormat;
	view?: string;
	genre?: string;
}

/** Filters from the page's address or, in the user's own library, those last used. */
function firstFilters(isOwn: boolean): LibraryFilters {
	const fromAddress = readLibraryFilters(location.search);
	const isDefault = JSON.stringify(fromAddress) === JSON.stringify(noLibraryFilters());
	return isOwn && isDefault ? get(librarySortFilters) : fromAddress;
}

/**
 * Series in a user's library, with one list per format so that each keeps its loaded entries. All lists
 * share the same filters.
 */
export class Shelf {
	readonly username: string;
	/**
	 * Whether the library belongs to the signed-in user. Only their lists follow changes made on other
	 * screens.
	 */
	readonly isOwn: boolean;
	readonly genre?: string;
	view = $state('');
	/** Text of the search field, possibly not applied yet. */
	title = $state('');
	format = $state<ShelfFormat>('all');
	#filters = $state.raw<LibraryFilters>()!;

	readonly #lists = {
		all: this.#createList('all'),
		digital: this.#createList('digital'),
		paper: this.#createList('paper')
	};

	constructor({ username, format = 'all', view = 'grid', genre }: ShelfOptions) {
		this.username = username;
		this.isOwn = username === get(user).username;
		this.format = format;
		this.view = view;
		this.genre = genre;
		this.#setFilters(firstFilters(this.isOwn));
		if (!this.isOwn) return;
		subscribeWeakly(this, 'library', (change) => this.#updateLists(change));
		subscribeWeakly(this, 'purchase', () => {
			for (const list of Object.values(this.#lists)) list.markStale();
		});
	}

	get list(): PagedList<LibraryEntry> {
		return this.#lists[this.format];
	}

	get filters(): LibraryFilters {
		return this.#filters;
	}

	show(format: ShelfFormat): void {
		this.format = format;
		if (!this.list.ready) void this.list.more();
	}

	applyFilters(filters: LibraryFilters): void {
		this.#setFilters(filters);
		for (const list of Object.values(this.#lists)) if (list !== this.list) list.clear();
		void this.list.reload();
	}

	search(): void {
		const { sort, filter } = this.#filters;
		this.applyFilters({ sort, filter: { ...filter, serieTitle: this.title } });
	}

	#setFilters(filters: LibraryFilters): void {
		this.#filters = filters;
		this.title = filters.filter.serieTitle;
		writeLibraryFilters(filters);
		if (this.isOwn) librarySortFilters.set(filters);
	}

	#createList(format: ShelfFormat): PagedList<LibraryEntry> {
		const load = (cursor: Cursor) =>
			getUserLibrary({
				...cursor,
				...toRequest(this.#filters, this.genre),
				username: this.username,
				format
			});
		return new PagedList({
			load: (cursor) => (this.isOwn ? cachingUserData(load)(cursor) : load(cursor)),
			limit: 24,
			idOf: libraryIdOf,
			sortValueOf: ({ title, userData }) =>
				this.#filters.sort.field === 'title' ? title.it : userData.dateAdded
		});
	}

	#updateLists({ pathName, userData }: { pathName: string; userData?: LibraryUserData }): void {
		for (const format of ['all', 'digital', 'paper'] as const) {
			const list = this.#lists[format];
			const entry = list.items.find((serie) => serie.pathName === pathName);
			const matches = userData && matchesFilters(userData, format, this.#filters);
			if (entry && matches === false) list.remove(libraryIdOf(entry));
			// Reloads the list if an entry was added, because only the service knows its position, or if a
			// pending response may be older than this change.
			else if (list.loading || matches !== Boolean(entry)) list.markStale();
		}
	}
}
