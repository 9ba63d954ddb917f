import { get } from 'svelte/store';
import { restartApp } from '#lib/platform/app.ts';
import { historyAtRest } from '../history/history.ts';
import { routes } from '../routes.ts';
import { accountDeleted, skipServerLogout, user } from '../stores.ts';

const KEY = 'farewell';

export interface Farewell {
	/** The service needn't be told. */
	isOver: boolean;
	/** Whose account is gone. */
	deleted?: string;
}

/**
 * Signs the user out: the app begins anew, so that nothing in its memory outlasts them, and forgets them
 * before anything else. What still runs until then runs in their name.
 */
export async function signOut(path = routes.home()): Promise<never> {
	// A popup's step back would undo it.
	await historyAtRest();
	const isDeleted = get(accountDeleted);
	const leaving: Farewell = {
		isOver: isDeleted || get(skipServerLogout),
		deleted: isDeleted ? get(user).username : undefined
	};
	sessionStorage.setItem(KEY, JSON.stringify(leaving));
	return restartApp(path);
}

/** Who has signed out and is not forgotten yet. */
export const farewell = (): Farewell | undefined =>
	JSON.parse(sessionStorage.getItem(KEY) ?? 'null') ?? undefined;

/** Not before: somebody may load the page again meanwhile. */
export const endFarewell = () => sessionStorage.removeItem(KEY);
