import type { FastifyInstance } from 'fastify';
import type { State } from './state.ts';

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
