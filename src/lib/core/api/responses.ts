/** Helpers for endpoint wrappers: validation and conversion of records, lists and pages. */
import type { ListRequest, Page } from '../records.ts';
import { isPermanentFailure } from '../saving/user-files.ts';
import { apiPost, READ_LIMIT_MS, type ApiResult, type RequestOptions } from './request.ts';

/** Flag of endpoints that also work without a session. */
export const PUBLIC = { isPublic: true };
/** Flag of requests that also work after the session has expired, such as signing in. */
export const AS_GUEST = { asGuest: true };
export const SOCIAL = { isSocial: true };
/** Flag of background requests, which `pendingRequests` doesn't count. */
export const QUIET = { hideLoading: true };

/** Converts the data of a successful response. If `change` throws, the result is a failure. */
export async function convert<T, U>(
	call: Promise<ApiResult<T>>,
	change: (data: T) => U
): Promise<ApiResult<U>> {
	const answer = await call;
	if (answer.error) return answer;
	try {
		return { ...answer, data: change(answer.data) };
	} catch (error) {
		console.error('The service answered in an unknown form.', error);
		return { data: '', error: true, statusCode: answer.statusCode };
	}
}

/** Treats a response without a record as a failure, for endpoints that must return one. */
export const asRecord = <T extends object>(call: Promise<ApiResult<T | undefined>>) =>
	convert(call, (record): T => {
		if (typeof record !== 'object') throw new TypeError('No record came.');
		return record;
	});

/**
 * Like `map`, but skips entries for which `change` throws, so that one malformed record doesn't break a
 * whole list.
 */
export function mapValid<T, U>(list: readonly T[], change: (entry: T) => U): U[] {
	return list.flatMap((entry) => {
		try {
			return [change(entry)];
		} catch (error) {
			console.error('The service sent an entry in an unknown form.', error);
			return [];
		}
	});
}

/**
 * Returns `none` for status 204 and for the error `code`, with which some endpoints report an empty
 * result.
 */
export async function emptyAs<T>(
	call: Promise<ApiResult<T | undefined>>,
	none: T,
	code?: string
): Promise<ApiResult<T | undefined>> {
	const answer = await call;
	const isNone = answer.statusCode === 204 || (answer.error && answer.data === code);
	return isNone ? { data: none, error: false, statusCode: 204 } : answer;
}

/**
 * Treats a refusal as an empty result, for records of the user whose absence the service may report as an
 * error. After a temporary failure, an empty form would overwrite the existing record.
 */
export async function noneIfRefused<T>(
	call: Promise<ApiResult<T | undefined>>
): Promise<ApiResult<T | undefined>> {
	const answer = await call;
	return isPermanentFailure(answer) ? { data: undefined, error: false, statusCode: 204 } : answer;
}

/**
 * Treats status 404 as success for a deletion: an earlier request may have deleted the record although
 * its response was lost.
 */
export async function ignoreNotFound(call: Promise<ApiResult>): Promise<ApiResult> {
	const answer = await call;
	return answer.statusCode === 404 ? { data: undefined, error: false, statusCode: 204 } : answer;
}

/** Returns the ID by which a screen can identify an entry; undefined for malformed entries. */
type KeyOf<T> = (entry: T) => unknown;

/** Series are identified by `pathName`, most other records by `_id`. */
const idOf: KeyOf<unknown> = (entry) => {
	const { pathName, _id } = entry as { pathName?: string; _id?: string };
	return pathName ?? _id;
};

/** Returns an entry's ID, or the entry itself if it has none. For entries that are only displayed. */
export const idOrItself = <T extends { _id?: string }>(entry: T) => entry._id ?? entry;

/** Volumes and chapters are identified by their numbers. */
export const byNumber = ({ number }: { number: number }) => number;

/** Removes duplicates and entries without an ID, both of which the service sometimes sends. */
export function uniqueEntries<T>(list: readonly T[] = [], keyOf: KeyOf<T> = idOf): T[] {
	const keyed = mapValid(list, (entry) => [keyOf(entry), entry] as const);
	return [...new Map(keyed.filter(([key]) => key || key === 0)).values()];
}

/** Throws if the response doesn't contain a list. */
export function listOf<T>(value: T[] | undefined, keyOf?: KeyOf<T>): T[] {
	if (!Array.isArray(value)) throw new TypeError('No list came.');
	return uniqueEntries(value, keyOf);
}

/**
 * For endpoints that return a complete list. `code` is the error with which the service reports an empty
 * one.
 */
export const asList = <T>(
	call: Promise<ApiResult<T[] | undefined>>,
	keyOf?: KeyOf<T>,
	code?: string
) => convert(emptyAs(call, [], code), (list) => listOf(list, keyOf));

/** Whether the response has no `page`, which some endpoints omit if it is empty. */
const lacksPage = (data?: object) =>
	typeof data === 'object' && !Array.isArray(data) && !('page' in data || 'error' in data);

/** For endpoints that return one page of a list. */
export const asPage = <T>(
	call: Promise<ApiResult<Page<T> | undefined>>,
	keyOf?: KeyOf<T>,
	code?: string
) =>
	convert(emptyAs(call, { page: [], totalItems: 0 }, code), (data): Page<T> => {
		const page = lacksPage(data) ? [] : listOf(data?.page, keyOf);
		return { totalItems: page.length > 0 ? Infinity : 0, ...data, page };
	});

export const convertList = <T, U>(
	call: Promise<ApiResult<T[]>>,
	change: (entry: T) => U
): Promise<ApiResult<U[]>> => convert(call, (list) => mapValid(list, change));

export const convertPage = <T, U>(
	call: Promise<ApiResult<Page<T>>>,
	change: (entry: T) => U
): Promise<ApiResult<Page<U>>> =>
	convert(call, (data) => ({ ...data, page: mapValid(data.page, change) }));

/** Requests a page of a list from an endpoint that takes sort order and filters in the request body. */
export function postList<T>(
	path: string,
	{ limit, lastItemId, lastItemSortField, ...body }: ListRequest<unknown>,
	flags?: RequestOptions['params'],
	keyOf?: KeyOf<T>
): Promise<ApiResult<Page<T>>> {
	const params = { ...flags, limit, lastItemId, lastItemSortField };
	return asPage(apiPost<Page<T>>(path, { params, body, limit: READ_LIMIT_MS }), keyOf);
}
