import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { User } from './model.ts';
import type { State } from './state.ts';

export { daysFromNow, daysFromToday, now } from './clock.ts';

export const main = '/main/v1';
export const social = '/social/v1';

/**
 * The form of every group of routes. Paths are written whole: `app.get(`${main}/series/:pathName`)`.
 * Read `state.…` inside the handlers only: a reset replaces what it holds. A handler that returns
 * nothing answers 204.
 */
export type Routes = (app: FastifyInstance, state: State) => void;

declare module 'fastify' {
	interface FastifyInstance {
		state: State;
		/** The address under which the caller reaches the service. */
		originOf(request: FastifyRequest): string;
	}
}

export class ServiceError extends Error {
	statusCode: number;
	/** Further fields of the error body. */
	details: object;

	constructor(statusCode: number, code: string, details: object = {}) {
		super(code);
		this.statusCode = statusCode;
		this.details = details;
	}
}

/** Ends the call with an error body whose `message` is the code. */
export function fail(statusCode: number, code: string, details?: object): never {
	throw new ServiceError(statusCode, code, details);
}

export function currentUser(request: FastifyRequest): User | undefined {
	const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1];
	if (!token) return undefined;
	const { sessions, users } = request.server.state;
	const session = sessions.find((one) => one.token === token);
	return session && users.find((user) => user._id === session.userId);
}

export function requireUser(request: FastifyRequest): User {
	return currentUser(request) ?? fail(401, 'AUTH_ERROR.UNAUTHORIZED');
}

/** The JSON body; an absent one reads as an empty record, and null as a missing field. */
export function bodyOf<T extends object>(request: FastifyRequest): Partial<T> {
	const { body } = request;
	if (!body || typeof body !== 'object' || Array.isArray(body)) return {};
	const fields = Object.entries(body).filter(([, value]) => value !== null);
	return Object.fromEntries(fields) as Partial<T>;
}

export function paramsOf(request: FastifyRequest): Record<string, string> {
	return request.params as Record<string, string>;
}

export type Query = Record<string, string | string[] | undefined>;

export function queryOf(request: FastifyRequest): Query {
	return request.query as Query;
}

/** A value that may come once, several times or not at all. */
export function listOf(value: unknown): string[] {
	if (value === undefined || value === null || value === '') return [];
	return (Array.isArray(value) ? value : [value]).map(String);
}

/** A text that the call cannot do without. */
export function requireText(value: unknown, name: string): string {
	if (typeof value !== 'string' || !value.trim()) fail(400, `BAD_REQUEST.${name.toUpperCase()}`);
	return value;
}

export interface Sort {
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

/** A sorted copy; `fields` names where each sort key of the call stands in the records. */
export function sorted<T>(
	items: T[],
	sort: Sort | undefined,
	fields: Record<string, string>,
	fallback: Sort
): T[] {
	const known = sort?.field !== undefined && Object.hasOwn(fields, sort.field);
	const { field, direction } = known ? (sort as Sort) : fallback;
	const path = fields[field ?? ''] ?? field ?? '_id';
	const sign = direction === 'desc' ? -1 : 1;
	return [...items].sort((a, b) => sign * compare(valueAt(a, path), valueAt(b, path)));
}

export interface Page<T> {
	page: T[];
	totalItems: number;
	totalPages: number;
}

const idFields = ['_id', 'libraryId', 'userId', 'pathName'];

/**
 * The part of an already sorted list that follows the cursor of the query (`lastItemId`,
 * `lastItemSortField`), `limit` entries long; nothing when it is empty. `sortField` finds the place
 * of a cursor whose entry has left the list meanwhile.
 */
export function cursorPage<T extends object>(
	items: T[],
	query: Query,
	sortField = '_id',
	defaultLimit = 24
): Page<T> | undefined {
	const asked = Number(query.limit);
	const limit = Number.isInteger(asked) && asked > 0 ? Math.min(asked, 200) : defaultLimit;
	const start = startAfter(items, query, sortField);
	const page = items.slice(start, start + limit);
	if (!page.length) return undefined;
	return { page, totalItems: items.length, totalPages: Math.ceil(items.length / limit) };
}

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
