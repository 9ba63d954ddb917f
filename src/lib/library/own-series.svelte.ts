import { get } from 'svelte/store';
import { cachingUserData } from '#lib/comics/serie/user-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { FilteredList } from '#lib/core/lists/filtered-list.svelte.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { LibraryEntry, ListRequest } from '#lib/core/records.ts';
import { libraryIdOf } from '#lib/core/series.ts';
import { user } from '#lib/core/stores.ts';

interface Options {
	filter: () => ListRequest['filter'];
	/** Filters loaded entries by criteria that the service doesn't support. */
	shows?: (serie: LibraryEntry) => boolean;
	limit?: number;
}

/** Filtered list of the user's digital series, the last added first. */
export class OwnSeries extends FilteredList<LibraryEntry> {
	readonly reload: () => Promise<void>;

	constructor({ filter, shows = () => true, limit = 24 }: Options) {
		const fetched = new PagedList<LibraryEntry>({
			limit,
			idOf: libraryIdOf,
			sortValueOf: ({ userData }) => userData.dateAdded,
			load: cachingUserData((cursor) =>
				getUserLibrary({
					...cursor,
					username: get(user).username ?? '',
					format: 'digital',
					sort: { field: 'dateAdded', direction: 'desc' },
					filter: filter()
				})
			)
		});
		super(fetched, shows);
		this.reload = () => fetched.reload();
		subscribeWeakly(this, 'library', () => fetched.markStale());
		subscribeWeakly(this, 'purchase', () => fetched.markStale());
	}
}
