import { LocalNotifications } from '@capacitor/local-notifications';
import { getPlatform, isNative } from './device.ts';

interface Notice {
	id: number;
	title: string;
	body: string;
}

/** iOS drops a notice whose time has passed. */
const DELAY_MS = 25;

/** Under which Android lists these notices in its settings. */
const CHANNEL = { id: 'downloads', name: 'Download' };

/** Shows a notice among those of the phone, in place of an earlier one with its `id`. */
export async function showLocalNotice(notice: Notice): Promise<void> {
	if (!isNative()) return;
	const { display } = await LocalNotifications.requestPermissions();
	if (display !== 'granted') return;
	await LocalNotifications.removeDeliveredNotifications({ notifications: [notice] });
	const schedule = getPlatform() === 'ios' ? { at: new Date(Date.now() + DELAY_MS) } : undefined;
	if (getPlatform() === 'android') await LocalNotifications.createChannel(CHANNEL);
	await LocalNotifications.schedule({
		notifications: [
			{
				...notice,
				channelId: CHANNEL.id,
				smallIcon: 'notification_icon',
				// Else Android 12 and later first ask for the right to set alarms.
				isExactNotification: false,
				schedule
			}
		]
	});
}
