/*
 * Checks names and e-mail addresses against the state, and adds users to it or removes them. A
 * user is stored as two records, the user itself and an account linked by `userId`, which
 * `createUser` adds together. `createUser` checks the name itself but takes `email` as given, so
 * callers must pass one that is already normalised and free, as `requireFreeEmail` returns it.
 */
import { fail } from '../http.ts';
import { makeAccount, makeUser } from '../seed/users.ts';
import { newId, type State } from '../state.ts';
import type { Provider, User } from './model.ts';

/** Returns the user name if it is valid and free; `owner` may keep their own. */
export function requireFreeName(state: State, name: unknown, owner?: User): string {
	if (typeof name !== 'string' || !/^[\w-]{6,}$/.test(name)) {
		fail(400, 'AUTH_ERROR.USERNAME_PATTERN_INCORRECT');
	}
	// Names that differ only in case count as the same. `owner` is compared by identity, so it
	// must be the object from `state.users`, not a copy.
	const taken = state.users.some(
		(user) => user !== owner && user.username.toLowerCase() === name.toLowerCase()
	);
	if (taken) fail(409, 'AUTH_ERROR.USERNAME_ALREADY_IN_USE');
	return name;
}

export function requireFreeEmail(state: State, email: unknown): string {
	// Anything but a string becomes an empty text, which the pattern below refuses with 400.
	const address = typeof email === 'string' ? email.trim().toLowerCase() : '';
	if (!/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)) fail(400, 'AUTH_ERROR.EMAIL_NOT_VALID');
	// An exact comparison is enough only while stored addresses are in lower case too.
	if (state.users.some((user) => user.email === address)) {
		fail(409, 'AUTH_ERROR.EMAIL_ALREADY_IN_USE');
	}
	return address;
}

interface NewUser {
	username: unknown;
	email: string;
	/** Salted hash; undefined for accounts created with Google, Facebook or Apple. */
	password?: string;
	provider?: { name: Provider; identity: string };
	birthday?: unknown;
	newsletter?: unknown;
	friendReferral?: unknown;
}

export function createUser(state: State, details: NewUser): User {
	const { email, password = '', provider, birthday, newsletter, friendReferral } = details;
	// A refused name ends the call here, before anything is added to the state.
	const user = makeUser(requireFreeName(state, details.username), email);
	user._id = newId(state);
	user.hasPassword = password !== '';
	user.settings.newsletter = newsletter === true;
	// A birthday in another shape is dropped without an error.
	if (typeof birthday === 'string' && /^\d{4}-\d\d-\d\d$/.test(birthday)) user.birthday = birthday;
	const account = makeAccount(user._id, password);
	account.welcomed = false;
	if (typeof friendReferral === 'string') account.friendReferral = friendReferral;
	state.users.push(user);
	state.accounts.push(account);
	// The stored account is this same object, so changes after the push still reach the state.
	// Accounts from a provider start as verified.
	account.verified = provider !== undefined;
	if (provider) account.providers[provider.name] = provider.identity;
	return user;
}

/** Deletes a user and their records; their posts and reviews stay, without an author. */
export function deleteUser(state: State, { _id }: User): void {
	// Builds new arrays instead of changing the old ones, so code that kept a reference to an old
	// array still sees the deleted records.
	const others = <T extends { userId: string }>(items: T[]) =>
		items.filter(({ userId }) => userId !== _id);
	state.users = state.users.filter((user) => user._id !== _id);
	state.accounts = others(state.accounts);
	state.sessions = others(state.sessions);
	state.readerSessions = others(state.readerSessions);
	state.library = others(state.library);
	state.wishlists = others(state.wishlists);
	state.formatWishes = others(state.formatWishes);
	state.advices = others(state.advices);
	state.interests = others(state.interests);
	state.readings = others(state.readings);
	state.notifications = others(state.notifications);
	state.activities = others(state.activities);
	state.wallets = others(state.wallets);
	state.carts = others(state.carts);
	state.coupons = others(state.coupons);
	state.subscriptions = others(state.subscriptions);
	// These records have no single `userId`: a friendship goes if the user is at either end of it.
	state.friendships = state.friendships.filter(({ from, to }) => from !== _id && to !== _id);
	state.playlists = state.playlists.filter(({ createdBy }) => createdBy.entityId !== _id);
	delete state.preferences[_id];
}
