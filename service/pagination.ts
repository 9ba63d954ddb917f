/** Sorting and cursor pagination of lists. */
import type { FastifyRequest } from 'fastify';
import { bodyOf, listOf, queryOf, type Query } from './request.ts';

interface Sort {
	field?: string;
	direction?: string;
}

const collator = new Intl.Collator('it', { numeric: true });

/** Value at a path such as "title.it". */
export function valueAt(item: unknown, path: string): unknown {
	return path.split('.').reduce<unknown>((value, key) => {
		return value && typeof value === 'object' ? (value as Record<string, unknown>)[key] : undefined;
	}, item);
}

function compare(a: unknown, b: unknown): number {
	if (typeof a === 'number' && typeof b === 'number') return a - b;
	return collator.compare(String(a ?? ''), String(b ?? ''));
}

/** Ranking fields, in which 0 means "unranked" and is sorted last. */
const charts = ['popularity', 'ranking', 'readingsPosition'];

/**
 * Sorts the items as the request asks, and returns the requested page.
 * `sorts` maps sort keys to fields. `usual` is the default order; if it is empty, the items keep their
 * order.
 */
export function sortedPage<T extends object>(
	request: FastifyRequest,
	items: T[],
	sorts: Record<string, string>,
	usual: Sort,
	defaultLimit?: number
): Page<T> | undefined {
	const { sort } = bodyOf<{ sort: Sort }>(request);
	const known = sort?.field !== undefined && Object.hasOwn(sorts, sort.field);
	const { field = '', direction } = known ? sort : usual;
	const path = sorts[field] ?? field;
	const sign = direction === 'desc' ? -1 : 1;
	const keyOf = (item: T) => {
		const value = valueAt(item, path);
		return value === 0 && charts.includes(path) ? Number.MAX_VALUE : value;
	};
	const list = [...items].sort((a, b) => sign * compare(keyOf(a), keyOf(b)));
	return cursorPage(request, list, path, defaultLimit);
}

interface Page<T> {
	page: T[];
	totalItems: number;
	totalPages: number;
}

const idFields = ['_id', 'libraryId', 'userId', 'pathName'];

/**
 * Returns the entries after the request's cursor (`lastItemId`), or undefined if there are none.
 * If the cursor's entry has left the list, `lastItemSortField` gives its former position.
 */
export function cursorPage<T extends object>(
	request: FastifyRequest,
	items: T[],
	sortField: string,
	defaultLimit = 24
): Page<T> | undefined {
	const query = queryOf(request);
	const asked = Number(query.limit);
	const limit = Number.isInteger(asked) && asked > 0 ? Math.min(asked, 200) : defaultLimit;
	const start = startAfter(items, query, sortField);
	const page = items.slice(start, start + limit);
	if (!page.length) return undefined;
	return { page, totalItems: items.length, totalPages: Math.ceil(items.length / limit) };
}

/** Converts the entries of a page, which is cheaper than converting the whole list before paging. */
export function mapPage<T, U>(
	list: Page<T> | undefined,
	change: (entry: T) => U
): Page<U> | undefined {
	return list && { ...list, page: list.page.map(change) };
}

/** For endpoints whose response doesn't contain the length of the list. */
export const withoutTotals = <T>(list: Page<T> | undefined) => list && { page: list.page };

function startAfter(items: object[], query: Query, sortField: string): number {
	const lastId = listOf(query.lastItemId)[0];
	if (!lastId) return 0;
	const last = items.findIndex((item) => idFields.some((field) => valueAt(item, field) === lastId));
	if (last >= 0) return last + 1;
	const value = listOf(query.lastItemSortField)[0];
	if (value === undefined || items.length === 0) return items.length;
	const at = (item: unknown) => valueAt(item, sortField);
	const falling = compare(at(items[0]), at(items.at(-1))) > 0;
	const next = items.findIndex((item) => {
		const own = at(item);
		const order = compare(own, typeof own === 'number' ? Number(value) : value);
		return falling ? order < 0 : order > 0;
	});
	return next < 0 ? items.length : next;
}
