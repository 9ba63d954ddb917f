/**
 * Without a network nobody learns of a sign-out: a copy of the session's token would still let somebody in,
 * and on some phones the user's messages would go on coming. So the token stays until the service has
 * ended its session.
 */
import { get } from 'svelte/store';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { logoutSession } from '../api/accounts.ts';
import {
	LEFT_SESSIONS_KEY,
	readPreference,
	removePreference,
	savePreference
} from '../preferences.ts';
import { logged } from '../stores.ts';
import { isPermanentFailure } from '../saving/user-files.ts';

const readLeft = async () => (await readPreference<string[]>(LEFT_SESSIONS_KEY)) ?? [];

export const leaveSession = async (jwt: string) =>
	savePreference(LEFT_SESSIONS_KEY, [...(await readLeft()), jwt]);

/** Tells whether none is left. */
export async function endLeftSessions(): Promise<boolean> {
	const left = await readLeft();
	if (left.length === 0) return true;
	// Whoever has signed in since then has registered anew.
	if (!get(logged)) await unregisterFromPush().catch(() => {});
	const ended = new Set<string>();
	for (const jwt of left) {
		const answer = await logoutSession({ jwt });
		// It may have ended by itself.
		if (!answer.error || answer.statusCode === 401 || isPermanentFailure(answer)) ended.add(jwt);
	}
	// Another one may have been left meanwhile.
	const open = (await readLeft()).filter((jwt) => !ended.has(jwt));
	await (open.length > 0
		? savePreference(LEFT_SESSIONS_KEY, open)
		: removePreference(LEFT_SESSIONS_KEY));
	return open.length === 0;
}
