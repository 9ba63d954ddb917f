import { get } from 'svelte/store';
import { convert } from '#lib/core/api/responses.ts';
import { searchAuthors, searchEditors } from '#lib/core/api/catalogue.ts';
import { getDiscussions } from '#lib/core/api/community.ts';
import type { ApiResult } from '#lib/core/api/request.ts';
import { searchSeries } from '#lib/core/api/series.ts';
import { getFriends } from '#lib/core/api/users.ts';
import { PagedList } from '#lib/core/lists/paged-list.svelte.ts';
import type { ListRequest, Page, Title } from '#lib/core/records.ts';
import { comparable } from '#lib/core/comparable.ts';
import { titleOf } from '#lib/core/series.ts';
import { user } from '#lib/core/stores.ts';
import { findTags } from '../tag-list.ts';

/** Result of a search for friends, discussions, publishers, authors, tags or series. */
export interface SearchEntry {
	_id?: string;
	/** ID of the friend; `_id` is the ID of the friendship. */
	userId?: string;
	username?: string;
	name?: string;
	title?: string | Title;
	profileImage?: string;
	coverImage?: string;
	updatedAt?: string;
}

interface Source {
	/** Field that is displayed and searched. Results are also sorted by it, unless `sortedBy` is set. */
	label: 'username' | 'name' | 'title';
	sortedBy?: 'updatedAt';
	load: (request: ListRequest, text: string) => Promise<ApiResult<Page<SearchEntry>>>;
	/** Set if the service ignores the search text, so that the app has to filter the entries itself. */
	filtersLocally?: true;
}

const SOURCES = {
	friends: {
		label: 'username',
		filtersLocally: true,
		load: ({ filter: _, ...request }) =>
			getFriends({ username: get(user).username ?? '', ...request })
	},
	discussions: { label: 'title', sortedBy: 'updatedAt', load: getDiscussions },
	editors: { label: 'name', load: searchEditors },
	authors: { label: 'name', load: ({ limit: _, ...request }) => searchAuthors(request) },
	genres: { label: 'name', load: (_, text) => findTags('genre', text) },
	subgenres: { label: 'name', load: (_, text) => findTags('subgenre', text) },
	// Only the first page of results is displayed, so its length is used as the total.
	series: {
		label: 'title',
		load: ({ limit }, title) =>
			convert(searchSeries({ title, limit }), ({ page }) => ({ page, totalItems: page.length }))
	}
} satisfies Record<string, Source>;

export type SearchKind = keyof typeof SOURCES;

export function labelOf(kind: SearchKind, entry: SearchEntry): string {
	const text = entry[SOURCES[kind].label];
	return typeof text === 'object' ? titleOf(text, '') : (text ?? '');
}

/** Creates a list of search results for the current text. Call `reload` after the text has changed. */
export function createFinder(kind: SearchKind, textOf: () => string, limit: number) {
	const { label, load, filtersLocally, ...source }: Source = SOURCES[kind];
	const sortedBy = source.sortedBy ?? label;
	return new PagedList<SearchEntry>({
		limit,
		idOf: (entry) => entry._id ?? labelOf(kind, entry),
		sortValueOf: (entry) => entry[sortedBy] as string,
		shows(entry) {
			const name = labelOf(kind, entry);
			// Entries without a name are hidden, such as deleted accounts.
			return name !== '' && (!filtersLocally || comparable(name).includes(comparable(textOf())));
		},
		load: (cursor) => {
			const text = textOf();
			const sort = { field: sortedBy, direction: 'desc' } as const;
			return load({ ...cursor, sort, filter: { [label]: text } }, text);
		}
	});
}
