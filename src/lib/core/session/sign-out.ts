import { get } from 'svelte/store';
import { restartApp } from '#lib/platform/app.ts';
import { logoutSession } from '../api/accounts.ts';
import { within } from '../helpers.ts';
import { historySettled } from '../history/history.ts';
import {
	FAREWELL_KEY,
	LOGGED_KEY,
	readPreference,
	removePreference,
	savePreference,
	USER_KEY
} from '../preferences.ts';
import { routes } from '../routes.ts';
import { leaving, logged, skipServerLogout } from '../stores.ts';

/** So long a sign-out waits for the service, where it must. */
const PATIENCE_MS = 3000;

export interface Farewell {
	/** The service needn't be told. */
	isOver: boolean;
	/** Whose account is gone. */
	deleted?: string;
}

/**
 * Notes on the device that the user leaves: whoever puts the app away now has left, too. Tells whether
 * that outlasts the app.
 */
export function noteFarewell(note: Farewell): Promise<boolean> {
	leaving.set(true);
	return savePreference(FAREWELL_KEY, note);
}

/** The user stays after all. */
export function takeBackFarewell(): Promise<void> {
	leaving.set(false);
	return endFarewell();
}

/**
 * Signs the user out: the app begins anew, so that nothing in its memory outlasts them, and forgets them
 * before anything else. What still runs until then runs in their name.
 */
export async function signOut(
	path = routes.home(),
	note: Farewell = { isOver: get(skipServerLogout) }
): Promise<never> {
	if (!(await noteFarewell(note))) await leaveUnnoted(note);
	// A popup's step back would undo it.
	await historySettled();
	return restartApp(path);
}

/** A device that takes nothing more still lets go of the session; nobody could end that later. */
async function leaveUnnoted(note: Farewell): Promise<void> {
	await Promise.all([
		removePreference(LOGGED_KEY),
		removePreference(USER_KEY),
		note.isOver || within(PATIENCE_MS, logoutSession({ jwt: get(logged) })).catch(() => {})
	]);
	// That has made room: the next start forgets the rest.
	await savePreference(FAREWELL_KEY, { ...note, isOver: true });
}

/** Who has signed out and is not forgotten yet. */
export const farewell = () => readPreference<Farewell>(FAREWELL_KEY);

/** Not before: somebody may load the page again meanwhile. */
export const endFarewell = () => removePreference(FAREWELL_KEY);
