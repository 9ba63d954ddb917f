import { get } from 'svelte/store';
import { restartApp } from '#lib/platform/app.ts';
import { logoutSession } from '../api/accounts.ts';
import { within } from '../helpers.ts';
import { historySettled } from '../history/history.ts';
import {
	SIGN_OUT_KEY,
	LOGGED_KEY,
	readPreference,
	removePreference,
	savePreference,
	USER_KEY
} from '../preferences.ts';
import { routes } from '../routes.ts';
import { leaving, logged, skipServerLogout } from '../stores.ts';

/** Maximum time to wait for the service when signing out. */
const PATIENCE_MS = 3000;

export interface SignOutNote {
	/** True if the session has already ended, so that no request is needed. */
	isOver: boolean;
	/** Username, if the account was deleted. */
	deleted?: string;
}

/**
 * Saves on the device that the user is signing out, so that it is completed even if the app is closed
 * now. Returns whether it was saved.
 */
export function noteSignOut(note: SignOutNote): Promise<boolean> {
	leaving.set(true);
	return savePreference(SIGN_OUT_KEY, note);
}

/** Cancels the sign-out, for example after a failed account deletion. */
export function cancelSignOut(): Promise<void> {
	leaving.set(false);
	return clearSignOutNote();
}

/**
 * Signs the user out by restarting the app, which clears all memory. The next start deletes the user's
 * data. Requests that are still pending use the old session.
 */
export async function signOut(
	path = routes.home(),
	note: SignOutNote = { isOver: get(skipServerLogout) }
): Promise<never> {
	if (!(await noteSignOut(note))) await leaveUnnoted(note);
	// A popup that is closing would navigate back and cancel the restart.
	await historySettled();
	return restartApp(path);
}

/**
 * Ends the session immediately if the note can't be saved because the storage is full. The token will be
 * lost, so the session couldn't be ended later.
 */
async function leaveUnnoted(note: SignOutNote): Promise<void> {
	await Promise.all([
		removePreference(LOGGED_KEY),
		removePreference(USER_KEY),
		note.isOver || within(PATIENCE_MS, logoutSession({ jwt: get(logged) })).catch(() => {})
	]);
	// Deleting the session has freed some storage for the note.
	await savePreference(SIGN_OUT_KEY, { ...note, isOver: true });
}

/** The saved note of a sign-out that isn't completed yet. */
export const pendingSignOut = () => readPreference<SignOutNote>(SIGN_OUT_KEY);

/**
 * Must be called after the user's data has been deleted. If the page is reloaded before, the deletion is
 * repeated.
 */
export const clearSignOutNote = () => removePreference(SIGN_OUT_KEY);
