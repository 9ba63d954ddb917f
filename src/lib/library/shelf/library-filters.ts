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

export interface LibraryFilters {
	sort: Sort;
	filter: {
		/** Text of the search field. */
		serieTitle: string;
		editorName: string;
		/** Series must have at least one of these, unless the list is empty. */
		availability: Availability[];
		categories: string[];
		status: ReadingStatus[];
	};
}

/** The first entry is the default. */
export const SORTS: readonly Sort[] = [
	{ field: 'title', direction: 'asc' },
	{ field: 'title', direction: 'desc' },
	{ field: 'dateAdded', direction: 'desc' }
];

export const noLibraryFilters = (): LibraryFilters => ({
	sort: SORTS[0]!,
	filter: { serieTitle: '', editorName: '', availability: [], categories: [], status: [] }
});

/** Filters last used in the user's library. The next library list opens with them. */
export const librarySortFilters = writable(noLibraryFilters());

const isOneOf =
	<Word extends string>(words: readonly Word[]) =>
	(word: string): word is Word =>
		(words as readonly string[]).includes(word);

/** Reads the filters from a query string and ignores unknown values. */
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

/** Writes the filters to the page's address, so that a reload keeps them. */
export const writeLibraryFilters = ({ sort, filter }: LibraryFilters) =>
	syncQueryParams(
		{ sortBy: sort.field, direction: sort.direction, ...filter },
		{ sortBy: 'title', direction: 'asc' }
	);

/** Number of active filters, without the search text, which is visible in the search field. */
export const countFilters = ({ filter }: LibraryFilters) =>
	Number(filter.editorName !== '') +
	filter.availability.length +
	filter.categories.length +
	filter.status.length;

export const isFiltered = (filters: LibraryFilters) =>
	countFilters(filters) > 0 || filters.filter.serieTitle !== '';

const unlessEmpty = <T extends { length: number }>(value: T) =>
	value.length > 0 ? value : undefined;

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

/** Whether a series still belongs in the filtered list after its user data has changed. */
export function matchesFilters(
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
