/**
 * Sessions that were signed out while offline. Their tokens are kept until the service has ended the
 * sessions; otherwise the tokens would stay valid and the phone would keep receiving push notifications.
 */
import { get } from 'svelte/store';
import { unregisterFromPush } from '#lib/platform/push.ts';
import { logoutSession } from '../api/accounts.ts';
import {
	SIGNED_OUT_SESSIONS_KEY,
	readPreference,
	removePreference,
	savePreference
} from '../preferences.ts';
import { logged } from '../stores.ts';
import { isPermanentFailure } from '../saving/user-files.ts';

const readSignedOutSessions = async () =>
	(await readPreference<string[]>(SIGNED_OUT_SESSIONS_KEY)) ?? [];

export const addSignedOutSession = async (jwt: string) =>
	savePreference(SIGNED_OUT_SESSIONS_KEY, [...(await readSignedOutSessions()), jwt]);

/** Returns whether all sessions have been ended. */
export async function endSignedOutSessions(): Promise<boolean> {
	const left = await readSignedOutSessions();
	if (left.length === 0) return true;
	// If another user has signed in, the push registration belongs to them.
	if (!get(logged)) await unregisterFromPush().catch(() => {});
	const ended = new Set<string>();
	for (const jwt of left) {
		const answer = await logoutSession({ jwt });
		// Status 401 means that the session had already expired.
		if (!answer.error || answer.statusCode === 401 || isPermanentFailure(answer)) ended.add(jwt);
	}
	// Reads the list again, since another session may have been added during the requests.
	const open = (await readSignedOutSessions()).filter((jwt) => !ended.has(jwt));
	await (open.length > 0
		? savePreference(SIGNED_OUT_SESSIONS_KEY, open)
		: removePreference(SIGNED_OUT_SESSIONS_KEY));
	return open.length === 0;
}
