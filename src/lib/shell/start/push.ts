import { get } from 'svelte/store';
import { getNotificationTokens, saveNotificationToken } from '#lib/core/api/community.ts';
import { NOTIFICATION_TOKEN_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { logged } from '#lib/core/stores.ts';
import { openInAppBrowser } from '#lib/platform/browser.ts';
import { onPushTapped, registerForPush, requestPushPermission } from '#lib/platform/push.ts';
import { openSoon } from './links.ts';
import { createStep } from './step.ts';

let listening = false;

export const registerPushNotifications = createStep(5000, async () => {
	if (!listening) {
		listening = true;
		onPushTapped(({ type, url }) => {
			if (!url) return;
			if (type === 'internal') void openSoon(url);
			else if (type === 'external') void openInAppBrowser(url);
		});
	}
	return registerForPushNotifications();
});

/** False when the user doesn't want any. To be called again for each user who signs in. */
export async function registerForPushNotifications(): Promise<boolean> {
	if (!(await requestPushPermission())) return false;
	await registerForPush((token) => void syncPushToken(token));
	return true;
}

/** Tells the service where to reach the signed-in user, unless it knows. */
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
