import type { EditorSummary } from './catalogue.ts';
import type { Playlist } from './playlists.ts';
import type { SerieSummary, UserSummary } from './summaries.ts';

export interface Page<T> {
	page: T[];
	/** Infinity if the service doesn't return it. */
	totalItems: number;
}

export interface Sort<Field extends string = string> {
	field: Field;
	direction: 'asc' | 'desc';
}

/** Cursor for pagination: identifies the last entry of the previous page. */
export interface Cursor {
	limit?: number;
	lastItemId?: string;
	/** Value of the sort field in the last entry. */
	lastItemSortField?: string | number;
}

/** Request body of all list endpoints. */
export interface ListRequest<Filter = Record<string, unknown>> extends Cursor {
	sort?: Sort;
	filter?: Filter;
}

/** Search result that the user has opened. */
export type SearchHistoryEntry =
	| { type: 'series'; item: SerieSummary & { _id: string } }
	| { type: 'editors'; item: EditorSummary }
	| { type: 'users'; item: UserSummary }
	| { type: 'playlists'; item: Playlist };
