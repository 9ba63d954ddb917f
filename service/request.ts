/** Reads the user, the parameters and the body of a request. */
import type { FastifyRequest } from 'fastify';
import type { User } from './accounts/model.ts';
import type { Serie } from './catalogue/model.ts';
import { fail } from './http.ts';
import { findSerie, findUser, type State } from './state.ts';

const tokenOf = ({ headers }: FastifyRequest) =>
	/^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1];

export function currentUser(request: FastifyRequest): User | undefined {
	const token = tokenOf(request);
	if (!token) return undefined;
	const { sessions, users } = request.server.state;
	const session = sessions.find((one) => one.token === token);
	return session && users.find((user) => user._id === session.userId);
}

export function requireUser(request: FastifyRequest): User {
	return currentUser(request) ?? fail(401, 'AUTH_ERROR.UNAUTHORIZED');
}

/** Responds with 401 to an expired session, even if the endpoint needs none, such as the sign-in. */
export async function refuseExpiredSession(request: FastifyRequest): Promise<void> {
	if (tokenOf(request)) requireUser(request);
}

/** JSON body of the request without its null fields; empty if the request has none. */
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

/** Turns a query parameter into a list: it is a string if sent once and an array if repeated. */
export function listOf(value: unknown): string[] {
	if (value === undefined || value === null || value === '') return [];
	return (Array.isArray(value) ? value : [value]).map(String);
}

/** Whether `own` contains one of the filter's values; an empty filter allows everything. */
export function allows(filter: unknown, own: string[]): boolean {
	const wanted = listOf(filter);
	return !wanted.length || own.some((one) => wanted.includes(one));
}

/** Returns the text, or responds with 400 if it is missing or blank. */
export function requireText(value: unknown, name: string): string {
	if (typeof value !== 'string' || !value.trim()) fail(400, `BAD_REQUEST.${name.toUpperCase()}`);
	return value;
}

/** Returns the user by name or ID, or responds with 404. */
export function userNamed(state: State, name: string | undefined): User {
	return findUser(state, name ?? '') ?? fail(404, 'USER_ERROR.USER_NOT_FOUND');
}

/** Returns the series by path name or ID, or responds with 404. */
export function serieNamed(state: State, key: string | undefined): Serie {
	return findSerie(state, key ?? '') ?? fail(404, 'SERIES_ERROR.SERIES_NOT_FOUND');
}

/** Filter in the body of a list request; empty if none was sent. */
export function filterOf<T extends object>(request: FastifyRequest): Partial<T> {
	return bodyOf<{ filter: Partial<T> }>(request).filter ?? {};
}
