/** Reads what a call says: who sent it, what it names and what it carries. */
import type { FastifyRequest } from 'fastify';
import type { User } from './accounts/model.ts';
import type { Serie } from './catalogue/model.ts';
import { fail } from './http.ts';
import { findSerie, findUser, type State } from './state.ts';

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

/** Whether a filter, which names one value, several or none, lets through what has these. */
export function allows(filter: unknown, own: string[]): boolean {
	const wanted = listOf(filter);
	return !wanted.length || own.some((one) => wanted.includes(one));
}

/** A text that the call cannot do without. */
export function requireText(value: unknown, name: string): string {
	if (typeof value !== 'string' || !value.trim()) fail(400, `BAD_REQUEST.${name.toUpperCase()}`);
	return value;
}

/** The user that a call names, by name or identifier. */
export function userNamed(state: State, name: string | undefined): User {
	return findUser(state, name ?? '') ?? fail(404, 'USER_ERROR.USER_NOT_FOUND');
}

/** The serie that a call names, by path name or identifier. */
export function serieNamed(state: State, key: string | undefined): Serie {
	return findSerie(state, key ?? '') ?? fail(404, 'SERIES_ERROR.SERIES_NOT_FOUND');
}

/** The filter of a list call; an empty one lets everything through. */
export function filterOf<T extends object>(request: FastifyRequest): Partial<T> {
	return bodyOf<{ filter: Partial<T> }>(request).filter ?? {};
}
