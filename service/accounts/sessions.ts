import { randomBytes } from 'node:crypto';
import { now } from '../clock.ts';
import { fail } from '../http.ts';
import type { State } from '../state.ts';
import type { Account, User } from './model.ts';
import { ownView } from './views.ts';

/** Confirmation code that is valid for every e-mail, since the stand-in sends none. */
export const mailedCode = '123456';

export function openSession(
	state: State,
	user: User,
	token = randomBytes(24).toString('base64url')
) {
	state.sessions.push({ token, userId: user._id, createdAt: now().toISOString() });
	user.lastActivity = now().toISOString();
	return token;
}

export function accountOf(state: State, user: User): Account {
	return (
		state.accounts.find(({ userId }) => userId === user._id) ??
		fail(404, 'AUTH_ERROR.USER_NOT_FOUND')
	);
}

export function findByEmail(state: State, email: unknown): User | undefined {
	if (typeof email !== 'string') return undefined;
	return state.users.find((user) => user.email === email.trim().toLowerCase());
}

/** Response to every successful sign-in. */
export function signedIn(state: State, user: User) {
	const { welcomed } = accountOf(state, user);
	return { user: ownView(state, user), jwt: openSession(state, user), welcome: welcomed };
}
