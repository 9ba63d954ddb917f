import { get } from 'svelte/store';
import { learnFrom } from '#lib/comics/serie/own-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { listen } from '#lib/core/saving/changes.ts';
import { NarrowedList } from '#lib/core/lists/narrowed-list.svelte.ts';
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
export class OwnSeries extends NarrowedList<LibraryEntry> {
	readonly reload: () => Promise<void>;

	constructor({ filter, shows = () => true, limit = 24 }: Options) {
		const fetched = new PagedList<LibraryEntry>({
			limit,
			idOf: libraryIdOf,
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
		super(fetched, shows);
		this.reload = () => fetched.reload();
		listen(this, 'library', () => fetched.distrust());
		listen(this, 'purchase', () => fetched.distrust());
	}
}
