import { Capacitor, registerPlugin } from '@capacitor/core';
import { getPlatform } from './device.ts';

interface Notice {
	id: number;
	title: string;
	body: string;
}

interface LocalNotifications {
	requestPermissions: () => Promise<{ display: string }>;
	schedule: (options: {
		notifications: (Notice & { smallIcon: string; schedule?: { at: Date } })[];
	}) => Promise<unknown>;
	removeDeliveredNotifications: (options: { notifications: Notice[] }) => Promise<void>;
}

const NAME = 'LocalNotifications';
const plugin = registerPlugin<LocalNotifications>(NAME);

/** iOS drops a notice whose time has passed. */
const DELAY_MS = 25;

/** Shows a notice among those of the phone, in place of an earlier one with its `id`. */
export async function showLocalNotice(notice: Notice): Promise<void> {
	if (!Capacitor.isPluginAvailable(NAME)) return;
	const { display } = await plugin.requestPermissions();
	if (display !== 'granted') return;
	await plugin.removeDeliveredNotifications({ notifications: [notice] });
	const schedule = getPlatform() === 'ios' ? { at: new Date(Date.now() + DELAY_MS) } : undefined;
	await plugin.schedule({
		notifications: [{ ...notice, smallIcon: 'notification_icon', schedule }]
	});
}
