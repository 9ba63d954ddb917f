import { get } from 'svelte/store';
import { learnFrom } from '#lib/comics/serie/own-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { onChange } from '#lib/core/changes.ts';
import { dropEmptyValues } from '#lib/core/helpers.ts';
import { PagedList } from '#lib/core/paged-list.svelte.ts';
import type { LibraryEntry } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

/** The series of which the user has bought volumes, the one added last first. */
export class Purchases {
	title = $state('');
	/** Names. */
	categories = $state.raw<string[]>([]);
	readonly list: PagedList<LibraryEntry>;

	constructor() {
		const load = learnFrom(getUserLibrary);
		this.list = new PagedList({
			limit: 24,
			idOf: ({ libraryId, pathName }) => libraryId ?? pathName,
			sortValueOf: ({ userData }) => userData.dateAdded,
			load: (cursor) =>
				load({
					...cursor,
					username: get(user).username ?? '',
					format: 'digital',
					sort: { field: 'dateAdded', direction: 'desc' },
					filter: {
						purchased: true,
						...dropEmptyValues({ seriesTitle: this.title, categories: this.categories })
					}
				})
		});
		$effect(() => onChange('purchase', () => this.list.refresh()));
	}

	/** Something is asked for. */
	get changed(): boolean {
		return this.title !== '' || this.categories.length > 0;
	}

	filterBy(categories: string[]): void {
		this.categories = categories;
		void this.list.reload();
	}
}
