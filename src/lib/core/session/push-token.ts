import { get } from 'svelte/store';
import { registerForPush, requestPushPermission } from '#lib/platform/push.ts';
import { getNotificationTokens, saveNotificationToken } from '../api/community.ts';
import { NOTIFICATION_TOKEN_DATA_PATH, readDataJson, writeDataFile } from '../files.ts';
import { logged } from '../stores.ts';

/** Returns false if the user has denied push notifications. Must be called again after each sign-in. */
export async function registerForPushNotifications(): Promise<boolean> {
	if (!(await requestPushPermission())) return false;
	await registerForPush((token) => void syncPushToken(token));
	return true;
}

/** Sends the device's push token to the service, unless it is already registered. */
async function syncPushToken(token: string): Promise<void> {
	if (!get(logged)) return;
	const [known, saved] = await Promise.all([
		getNotificationTokens(),
		readDataJson<{ token: string }>(NOTIFICATION_TOKEN_DATA_PATH)
	]);
	const isActive =
		!known.error && known.data.some((entry) => entry.token === token && entry.isActive);
	if (isActive && saved?.token === token) return;
	const { error } = await saveNotificationToken({ notificationToken: token });
	if (!error) await writeDataFile(NOTIFICATION_TOKEN_DATA_PATH, { token });
}
