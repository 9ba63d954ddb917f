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
	staysListed,
	toRequest,
	writeLibraryFilters,
	type LibraryFilters,
	type ShelfFormat
} from './library-filters.ts';

export interface ShelfOptions {
	username: string;
	format?: ShelfFormat;
	view?: string;
	/** Series of another genre are left out. */
	genre?: string;
}

/** What the address asks for, else what the user last asked of their library. */
function firstFilters(isOwn: boolean): LibraryFilters {
	const asked = readLibraryFilters(location.search);
	const isPlain = JSON.stringify(asked) === JSON.stringify(noLibraryFilters());
	return isOwn && isPlain ? get(librarySortFilters) : asked;
}

/**
 * The series of somebody's library, one list for each format: whoever comes back to one finds it as
 * it was. The same is asked of all of them.
 */
export class Shelf {
	readonly username: string;
	/** The signed-in user's; their lists follow what happens on other screens. */
	readonly isOwn: boolean;
	readonly genre?: string;
	view = $state('');
	/** As it stands in the search field. */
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
		this.#keep(firstFilters(this.isOwn));
		if (!this.isOwn) return;
		subscribeWeakly(this, 'library', (change) => this.#follow(change));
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

	/** Asks for other series, or for another order. */
	narrow(filters: LibraryFilters): void {
		this.#keep(filters);
		for (const list of Object.values(this.#lists)) if (list !== this.list) list.clear();
		void this.list.reload();
	}

	search(): void {
		const { sort, filter } = this.#filters;
		this.narrow({ sort, filter: { ...filter, serieTitle: this.title } });
	}

	#keep(filters: LibraryFilters): void {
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

	#follow({ pathName, userData }: { pathName: string; userData?: LibraryUserData }): void {
		for (const format of ['all', 'digital', 'paper'] as const) {
			const list = this.#lists[format];
			const entry = list.items.find((serie) => serie.pathName === pathName);
			const stays = userData && staysListed(userData, format, this.#filters);
			if (entry && stays === false) list.remove(libraryIdOf(entry));
			// Only the service knows where a new one stands; what is on its way may be older than this.
			if (list.loading || stays !== Boolean(entry)) list.markStale();
		}
	}
}
