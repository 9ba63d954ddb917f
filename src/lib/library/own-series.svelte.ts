import { get } from 'svelte/store';
import { learnFrom } from '#lib/comics/serie/own-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { PagedList, type GrowingList } from '#lib/core/paged-list.svelte.ts';
import type { LibraryEntry, ListRequest } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

interface Options {
	/** What the service is asked for. */
	filter: () => ListRequest['filter'];
	/** For what the service cannot be asked for: those entries that the list has. */
	shows?: (serie: LibraryEntry) => boolean;
	limit?: number;
}

/** Some of the user's digital series, the one added last first. */
export class OwnSeries implements GrowingList<LibraryEntry> {
	readonly #fetched: PagedList<LibraryEntry>;
	readonly #shows: (serie: LibraryEntry) => boolean;
	readonly items = $derived.by(() => this.#fetched.items.filter(this.#shows));

	constructor({ filter, shows = () => true, limit = 24 }: Options) {
		this.#shows = shows;
		this.#fetched = new PagedList({
			limit,
			idOf: ({ libraryId, pathName }) => libraryId ?? pathName,
			sortValueOf: ({ userData }) => userData.dateAdded,
			load: learnFrom((cursor) =>
				getUserLibrary({
					...cursor,
					username: get(user).username ?? '',
					format: 'digital',
					sort: { field: 'dateAdded', direction: 'desc' },
					filter: filter()
				})
			)
		});
	}

	get totalItems() {
		return this.#fetched.totalItems;
	}
	get loading() {
		return this.#fetched.loading;
	}
	get error() {
		return this.#fetched.error;
	}
	get ready() {
		return this.#fetched.ready;
	}
	get outdated() {
		return this.#fetched.outdated;
	}
	get complete() {
		return this.#fetched.complete;
	}
	/** What it has may stand on a later page. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	more = () => this.#fetched.more();
	reload = () => this.#fetched.reload();
	refresh = () => this.#fetched.refresh();
}
