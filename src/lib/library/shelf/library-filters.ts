import type {
	LibraryFormat,
	LibraryUserData,
	ListRequest,
	ReadingStatus,
	Sort
} from '#lib/core/records.ts';
import { syncQueryParams } from '#lib/core/history/query.ts';
import { READING_STATUSES } from '#lib/comics/cards/statuses.ts';
import { writable } from 'svelte/store';

export const AVAILABILITIES = ['owned', 'digital', 'paper'] as const;
type Availability = (typeof AVAILABILITIES)[number];

/** What a list of the library is narrowed by, and its order. */
export interface LibraryFilters {
	sort: Sort;
	filter: {
		/** What the search field asks for. */
		serieTitle: string;
		editorName: string;
		/** A series has at least one of them, if any. */
		availability: Availability[];
		/** Names. */
		categories: string[];
		status: ReadingStatus[];
	};
}

/** The first is the usual one. */
export const SORTS: readonly Sort[] = [
	{ field: 'title', direction: 'asc' },
	{ field: 'title', direction: 'desc' },
	{ field: 'dateAdded', direction: 'desc' }
];

export const noLibraryFilters = (): LibraryFilters => ({
	sort: SORTS[0]!,
	filter: { serieTitle: '', editorName: '', availability: [], categories: [], status: [] }
});

/** What was last asked for: the next list of the library begins with it. */
export const librarySortFilters = writable(noLibraryFilters());

const isOneOf =
	<Word extends string>(words: readonly Word[]) =>
	(word: string): word is Word =>
		(words as readonly string[]).includes(word);

/** What an address asks for. Words that nobody knows are passed over. */
export function readLibraryFilters(search: string): LibraryFilters {
	const query = new URLSearchParams(search);
	const textOf = (name: string) => query.get(name) ?? '';
	const listOf = (name: string) => textOf(name).split('|').filter(Boolean);
	const field = textOf('sortBy') || 'title';
	const direction = textOf('direction') || 'asc';
	return {
		sort: SORTS.find((sort) => sort.field === field && sort.direction === direction) ?? SORTS[0]!,
		filter: {
			serieTitle: textOf('serieTitle'),
			editorName: textOf('editorName'),
			availability: listOf('availability').filter(isOneOf(AVAILABILITIES)),
			categories: listOf('categories'),
			status: listOf('status').filter(isOneOf(READING_STATUSES))
		}
	};
}

/** Puts them into the page's address, where a reload finds them. */
export const writeLibraryFilters = ({ sort, filter }: LibraryFilters) =>
	syncQueryParams(
		{ sortBy: sort.field, direction: sort.direction, ...filter },
		{ sortBy: 'title', direction: 'asc' }
	);

/** How many filters are set; the search field shows its own. */
export const countFilters = ({ filter }: LibraryFilters) =>
	Number(filter.editorName !== '') +
	filter.availability.length +
	filter.categories.length +
	filter.status.length;

export const isNarrowed = (filters: LibraryFilters) =>
	countFilters(filters) > 0 || filters.filter.serieTitle !== '';

const unlessEmpty = <T extends { length: number }>(value: T) =>
	value.length > 0 ? value : undefined;

/** What the service is asked for. */
export function toRequest({ sort, filter }: LibraryFilters, genre?: string): ListRequest {
	const { serieTitle, editorName, availability, categories, status } = filter;
	const marks = availability.length > 0 && {
		purchased: availability.includes('owned'),
		digital: availability.includes('digital'),
		paper: availability.includes('paper')
	};
	return {
		sort,
		filter: {
			seriesTitle: unlessEmpty(serieTitle),
			editorName: unlessEmpty(editorName),
			...marks,
			categories: unlessEmpty(categories),
			genres: genre === undefined ? undefined : [genre],
			status: unlessEmpty(status)
		}
	};
}

export type ShelfFormat = LibraryFormat | 'all';

/** Whether a series of which the user has this still belongs into a list that held it. */
export function staysListed(
	data: LibraryUserData,
	format: ShelfFormat,
	{ filter: { availability, status } }: LibraryFilters
): boolean {
	const isIn = (format: LibraryFormat) => data.format?.includes(format) ?? true;
	const has = {
		owned: Boolean(data.purchased?.length),
		digital: isIn('digital'),
		paper: isIn('paper')
	};
	return (
		Object.keys(data).length > 0 &&
		(format === 'all' || isIn(format)) &&
		(availability.length === 0 || availability.some((one) => has[one])) &&
		(status.length === 0 || (data.status !== undefined && status.includes(data.status)))
	);
}
