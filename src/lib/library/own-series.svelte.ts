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
	/** What the service is asked for. */
	filter: () => ListRequest['filter'];
	/** For what the service cannot be asked for: those entries that the list has. */
	shows?: (serie: LibraryEntry) => boolean;
	limit?: number;
}

/** Some of the user's digital series, the one added last first. */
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
