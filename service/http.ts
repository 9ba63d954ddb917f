import type { FastifyInstance } from 'fastify';
import type { State } from './state.ts';

export const main = '/main/v1';
export const social = '/social/v1';

/**
 * Registers the routes of one area, with full paths such as "/main/v1/series/:pathName".
 * Handlers read `state.…` on each request, since a reset replaces its fields.
 */
export type Routes = (app: FastifyInstance, state: State) => void;

declare module 'fastify' {
	interface FastifyInstance {
		state: State;
		/** Base URL under which the client reaches the service. */
		originOf(request: FastifyRequest): string;
	}
}

export class ServiceError extends Error {
	statusCode: number;
	/** Additional fields of the error response. */
	details: object;

	constructor(statusCode: number, code: string, details: object = {}) {
		super(code);
		this.statusCode = statusCode;
		this.details = details;
	}
}

/** Ends the request with an error response that has `code` as its `message`. */
export function fail(statusCode: number, code: string, details?: object): never {
	throw new ServiceError(statusCode, code, details);
}
