import { LocalNotifications } from '@capacitor/local-notifications';
import { getPlatform, isNative } from './device.ts';

interface Notice {
	id: number;
	title: string;
	body: string;
}

/** iOS drops a notice whose time has passed. */
const DELAY_MS = 25;

/** Shows a notice among those of the phone, in place of an earlier one with its `id`. */
export async function showLocalNotice(notice: Notice): Promise<void> {
	if (!isNative()) return;
	const { display } = await LocalNotifications.requestPermissions();
	if (display !== 'granted') return;
	await LocalNotifications.removeDeliveredNotifications({ notifications: [notice] });
	const schedule = getPlatform() === 'ios' ? { at: new Date(Date.now() + DELAY_MS) } : undefined;
	await LocalNotifications.schedule({
		notifications: [{ ...notice, smallIcon: 'notification_icon', schedule }]
	});
}
