import { get } from 'svelte/store';
import { getWishlist } from '#lib/core/api/users.ts';
import { subscribeWeakly } from '#lib/core/saving/events.ts';
import { dropEmptyValues } from '#lib/core/helpers.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import { getQueryParam, getQueryParamList, syncQueryParams } from '#lib/core/history/query.ts';
import type { LibraryUserData, Sort, WishlistEntry } from '#lib/core/records.ts';
import { user } from '#lib/core/stores.ts';

export interface WishFilters {
	sort: Sort;
	categories: string[];
}

export const noWishFilters = (): WishFilters => ({
	sort: { field: 'title', direction: 'asc' },
	categories: []
});

const DEFAULTS = { sortBy: 'title', direction: 'asc' };

const idOf = ({ _id, pathName }: WishlistEntry) => _id ?? pathName;

/** Series on a user's wishlist. Search and filters are stored in the page's address. */
export class Wishlist {
	title = $state(getQueryParam('title') ?? '');
	filters = $state.raw<WishFilters>({
		sort: {
			field: getQueryParam('sortBy') ?? DEFAULTS.sortBy,
			direction: getQueryParam('direction') === 'desc' ? 'desc' : 'asc'
		},
		categories: getQueryParamList('categories')
	});
	readonly list: PagedList<WishlistEntry>;
	readonly isOwn: boolean;
	readonly #editor = getQueryParam('editor');

	constructor(username: string) {
		this.list = new PagedList({
			limit: 36,
			idOf,
			sortValueOf: ({ title }) => title.it,
			load: (cursor) => {
				const { sort, categories } = this.filters;
				const filter = dropEmptyValues({ title: this.title, editor: this.#editor, categories });
				return getWishlist({ username, ...cursor, sort, filter });
			}
		});
		this.isOwn = username === get(user).username;
		this.#writeAddress();
		if (!this.isOwn) return;
		subscribeWeakly(this, 'library', (change) => this.#updateList(change));
		subscribeWeakly(this, 'purchase', () => this.list.markStale());
	}

	/** Whether the user has searched or filtered. */
	get changed(): boolean {
		return this.title !== '' || this.filters.categories.length > 0;
	}

	search(): void {
		this.#writeAddress();
		void this.list.reload();
	}

	filterBy(filters: WishFilters): void {
		this.filters = filters;
		this.search();
	}

	#writeAddress(): void {
		const { sort, categories } = this.filters;
		const { field: sortBy, direction } = sort;
		syncQueryParams({ sortBy, direction, title: this.title, categories }, DEFAULTS);
	}

	#updateList({ pathName, userData }: { pathName: string; userData?: LibraryUserData }): void {
		const entry = this.list.items.find((serie) => serie.pathName === pathName);
		const { digital = [], paper = [] } = userData?.wishlist ?? {};
		const hasWishes = digital.length + paper.length > 0;
		if (!userData || this.list.loading || (hasWishes && !entry)) this.list.markStale();
		else if (hasWishes) this.list.replace({ ...entry!, digital, paper });
		else if (entry) this.list.remove(idOf(entry));
	}
}
