/** What the endpoint wrappers share: lists, and answers that need a change before screens see them. */
import type { ListRequest, Page } from '../records.ts';
import { apiPost, READ_LIMIT_MS, type ApiResult, type RequestOptions } from './request.ts';

/** Served to guests too. */
export const PUBLIC = { isPublic: true };
export const SOCIAL = { isSocial: true };
/** For calls that run beside what the user does. */
export const QUIET = { hideLoading: true };

/** Changes what a successful call answered. A failure passes; data in no known form becomes one. */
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

/** For a call that has to tell something: an empty answer says nothing of how it went. */
export const asRecord = <T extends object>(call: Promise<ApiResult<T | undefined>>) =>
	convert(call, (record): T => {
		if (typeof record !== 'object') throw new TypeError('No record came.');
		return record;
	});

/** Changes the entries of a list. One in no known form costs itself, not those beside it. */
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

/** Takes a 204, or a refusal of this code, for `none`: they say that there is nothing. */
export async function emptyAs<T>(
	call: Promise<ApiResult<T | undefined>>,
	none: T,
	code?: string
): Promise<ApiResult<T | undefined>> {
	const answer = await call;
	const isNone = answer.statusCode === 204 || (answer.error && answer.data === code);
	return isNone ? { data: none, error: false, statusCode: 204 } : answer;
}

/** For a deletion: what is gone has been deleted, though the answer may have been lost the first time. */
export async function ignoreNotFound(call: Promise<ApiResult>): Promise<ApiResult> {
	const answer = await call;
	return answer.statusCode === 404 ? { data: undefined, error: false, statusCode: 204 } : answer;
}

/**
 * What tells an entry of a list from the others; nothing for one that no screen could show. It reads the
 * least that a card needs.
 */
type KeyOf<T> = (entry: T) => unknown;

/** The app knows a series by its path, and most other things by their ids. */
const idOf: KeyOf<unknown> = (entry) => {
	const { pathName, _id } = entry as { pathName?: string; _id?: string };
	return pathName ?? _id;
};

/** For what is only shown, and may have no id: each entry stands for itself. */
export const idOrItself = <T extends { _id?: string }>(entry: T) => entry._id ?? entry;

/** Screens and the user's marks know volumes and chapters by their numbers. */
export const byNumber = ({ number }: { number: number }) => number;

/** The entries that a screen can show, each once: the service may send one twice, or half of it. */
export function uniqueEntries<T>(list: readonly T[] = [], keyOf: KeyOf<T> = idOf): T[] {
	const keyed = mapValid(list, (entry) => [keyOf(entry), entry] as const);
	return [...new Map(keyed.filter(([key]) => key || key === 0)).values()];
}

/** An answer that should hold a list, and doesn't, says nothing of what there is. */
export function listOf<T>(value: T[] | undefined, keyOf?: KeyOf<T>): T[] {
	if (!Array.isArray(value)) throw new TypeError('No list came.');
	return uniqueEntries(value, keyOf);
}

/** A list that comes whole. `code` is that of a refusal which only means that it is empty. */
export const asList = <T>(
	call: Promise<ApiResult<T[] | undefined>>,
	keyOf?: KeyOf<T>,
	code?: string
) => convert(emptyAs(call, [], code), (list) => listOf(list, keyOf));

/** A page of a list. */
export const asPage = <T>(
	call: Promise<ApiResult<Page<T> | undefined>>,
	keyOf?: KeyOf<T>,
	code?: string
) =>
	convert(emptyAs(call, { page: [], totalItems: 0 }, code), (data): Page<T> => ({
		totalItems: 0,
		...data,
		page: listOf(data?.page, keyOf)
	}));

export const convertList = <T, U>(
	call: Promise<ApiResult<T[]>>,
	change: (entry: T) => U
): Promise<ApiResult<U[]>> => convert(call, (list) => mapValid(list, change));

export const convertPage = <T, U>(
	call: Promise<ApiResult<Page<T>>>,
	change: (entry: T) => U
): Promise<ApiResult<Page<U>>> =>
	convert(call, (data) => ({ ...data, page: mapValid(data.page, change) }));

/** Asks for a page of a list whose sort and filter travel in the body. */
export function postList<T>(
	path: string,
	{ limit, lastItemId, lastItemSortField, ...body }: ListRequest<unknown>,
	flags?: RequestOptions['params'],
	keyOf?: KeyOf<T>
): Promise<ApiResult<Page<T>>> {
	const params = { ...flags, limit, lastItemId, lastItemSortField };
	return asPage(apiPost<Page<T>>(path, { params, body, limit: READ_LIMIT_MS }), keyOf);
}
