import type { EditorSummary } from './catalogue.ts';
import type { Playlist } from './playlists.ts';
import type { SerieSummary, UserSummary } from './summaries.ts';

export interface Page<T> {
	page: T[];
	totalItems: number;
}

export interface Sort<Field extends string = string> {
	field: Field;
	direction: 'asc' | 'desc';
}

/** Where a page begins: after the last entry received. */
export interface Cursor {
	limit?: number;
	lastItemId?: string;
	/** The last entry's value of the field that the list is sorted by. */
	lastItemSortField?: string | number;
}

/** What every list of the service takes. */
export interface ListRequest<Filter = Record<string, unknown>> extends Cursor {
	sort?: Sort;
	filter?: Filter;
}

/** A result that was picked on the search page. */
export type SearchHistoryEntry =
	| { type: 'series'; item: SerieSummary & { _id: string } }
	| { type: 'editors'; item: EditorSummary }
	| { type: 'users'; item: UserSummary }
	| { type: 'playlists'; item: Playlist };
