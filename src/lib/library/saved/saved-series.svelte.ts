import { get } from 'svelte/store';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { dropEmptyValues } from '#lib/core/helpers.ts';
import { PagedList, type GrowingList } from '#lib/core/paged-list.svelte.ts';
import type { LibraryEntry } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** The user's series with bookmarks. The service only lists whole libraries. */
export class SavedSeries implements GrowingList<LibraryEntry> {
	title = $state('');
	readonly #library = new PagedList<LibraryEntry>({
		limit: 100,
		idOf: ({ libraryId, pathName }) => libraryId ?? pathName,
		sortValueOf: ({ title }) => title.it,
		load: (cursor) =>
			getUserLibrary({
				...cursor,
				username: get(user).username ?? '',
				format: 'digital',
				sort: { field: 'title', direction: 'asc' },
				filter: dropEmptyValues({ seriesTitle: this.title })
			})
	});
	readonly items = $derived(
		this.#library.items.filter(({ userData }) => userData.bookmarks?.length)
	);

	get totalItems() {
		return this.items.length;
	}
	get loading() {
		return this.#library.loading;
	}
	get error() {
		return this.#library.error;
	}
	get ready() {
		return this.#library.ready;
	}
	get empty() {
		return this.complete && this.items.length === 0;
	}
	get complete() {
		return this.#library.complete;
	}
	get outdated() {
		return this.#library.outdated;
	}

	more = () => this.#library.more();
	search = () => this.#library.reload();
}
