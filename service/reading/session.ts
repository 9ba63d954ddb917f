/*
 * Limits reading to one device at a time by means of a token that is stored per user.
 * holdReaderSession issues a token or extends the hold of the device that sends the right one. The
 * reset route replaces the token, so that another device can take over before the hold runs out.
 */
import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { User } from '../accounts/model.ts';
import { requireUser } from '../request.ts';
import { now } from '../clock.ts';
import { fail, main, type Routes } from '../http.ts';
import type { State } from '../state.ts';
import type { ReaderSession } from './model.ts';

/** A device without a request for this time (in ms) loses the reader session. */
const holdTime = 2 * 60 * 1000;
const resetsPerDay = 5;
const day = 24 * 60 * 60 * 1000;

function sessionOf(state: State, user: User): ReaderSession | undefined {
	return state.readerSessions.find(({ userId }) => userId === user._id);
}

/**
 * The hold ends exactly at `holdTime`: after 119,999 ms it still stands, after 120,000 ms it
 * doesn't.
 */
function isHeld(session: ReaderSession): boolean {
	return session.token !== '' && now().getTime() - session.lastRequest < holdTime;
}

/**
 * Changes an existing session in place, so that its list of resets survives the new token. The old
 * token stops matching at once.
 */
function renew(state: State, user: User): ReaderSession {
	const session = sessionOf(state, user) ?? {
		userId: user._id,
		token: '',
		lastRequest: 0,
		resets: []
	};
	if (!state.readerSessions.includes(session)) state.readerSessions.push(session);
	session.token = randomUUID();
	session.lastRequest = now().getTime();
	return session;
}

/**
 * Returns the token that the device must send with its next request, or responds with 401 while another
 * device is reading.
 */
export function holdReaderSession(state: State, user: User, request: FastifyRequest): string {
	const session = sessionOf(state, user);
	// Without a valid hold, the first device to ask gets the session, whatever token it sends.
	if (!session || !isHeld(session)) return renew(state, user).token;
	if (request.headers['x-reader-token'] !== session.token) {
		fail(401, 'READER_SESSION_ERROR.ANOTHER_SESSION_IS_ALREADY_ACTIVE');
	}
	// Each accepted request restarts the two minutes.
	session.lastRequest = now().getTime();
	return session.token;
}

export const readerSessionRoutes: Routes = (app, state) => {
	app.put(`${main}/reset/reader`, (request) => {
		const user = requireUser(request);
		const session = sessionOf(state, user);
		if (!session || !isHeld(session)) fail(404, 'SESSION_ERROR.NO_READER_SESSION_ACTIVE');
		const time = now().getTime();
		// The limit applies to a sliding window of 24 hours, not to a calendar day: after five
		// resets, the next one is possible once the oldest is a day old.
		session.resets = session.resets.filter((reset) => time - reset < day);
		if (session.resets.length >= resetsPerDay) fail(429, 'SESSION_ERROR.TOO_MANY_RESET');
		session.resets.push(time);
		return { newSession: renew(state, user).token };
	});
};
