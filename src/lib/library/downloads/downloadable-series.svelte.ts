import { get } from 'svelte/store';
import { downloadedSerie } from '#lib/comics/downloads/downloads.ts';
import {
	noCategoryFilters,
	type CategoryFilters
} from '#lib/comics/filters/widgets/CategoryFilterPopup.svelte';
import { learnFrom } from '#lib/comics/serie/own-records.ts';
import { getUserLibrary } from '#lib/core/api/users.ts';
import { PagedList, type GrowingList } from '#lib/core/paged-list.svelte.ts';
import type { LibraryEntry } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

export type DownloadSection = 'purchases' | 'subscription';

const SECTION_FILTERS = {
	purchases: { purchased: true },
	subscription: { subscription: true }
} satisfies Record<DownloadSection, object>;

/** The user's series of which chapters can be kept on the device. */
export class DownloadableSeries implements GrowingList<LibraryEntry> {
	filters: CategoryFilters = $state.raw(noCategoryFilters());

	readonly #fetched: PagedList<LibraryEntry>;

	constructor(section: DownloadSection) {
		this.#fetched = new PagedList<LibraryEntry>({
			limit: 24,
			idOf: ({ libraryId, pathName }) => libraryId ?? pathName,
			sortValueOf: ({ userData }) => userData.dateAdded,
			load: learnFrom((cursor) =>
				getUserLibrary({
					...cursor,
					username: get(user).username ?? '',
					format: 'digital',
					sort: { field: 'dateAdded', direction: 'desc' },
					filter: {
						...SECTION_FILTERS[section],
						...(this.filters.categories.length > 0 && { categories: this.filters.categories })
					}
				})
			)
		});
	}

	get items(): readonly LibraryEntry[] {
		const { items } = this.#fetched;
		if (!this.filters.onlyDownloaded) return items;
		return items.filter(({ pathName }) => downloadedSerie(pathName));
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
	/** What is on the device may stand on a later page. */
	get empty(): boolean {
		return this.complete && this.items.length === 0;
	}

	more = () => this.#fetched.more();
	refresh = () => this.#fetched.refresh();

	filter(filters: CategoryFilters): void {
		this.filters = filters;
		void this.#fetched.reload();
	}
}
