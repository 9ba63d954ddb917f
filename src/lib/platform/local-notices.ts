import { LocalNotifications } from '@capacitor/local-notifications';
import { getPlatform, isNative } from './device.ts';

interface Notice {
	id: number;
	title: string;
	body: string;
}

/** Android lists the app's notifications under this name in its settings. */
const CHANNEL = { id: 'downloads', name: 'Download' };

/** Shows a system notification, replacing an earlier one with the same `id`. */
export async function showLocalNotice(notice: Notice): Promise<void> {
	if (!isNative()) return;
	const { display } = await LocalNotifications.requestPermissions();
	if (display !== 'granted') return;
	await LocalNotifications.removeDeliveredNotifications({ notifications: [notice] });
	if (getPlatform() === 'android') await LocalNotifications.createChannel(CHANNEL);
	await LocalNotifications.schedule({
		notifications: [
			{
				...notice,
				channelId: CHANNEL.id,
				smallIcon: 'notification_icon',
				// Exact notifications would need the alarm permission on Android 12 and later.
				isExactNotification: false
			}
		]
	});
}
