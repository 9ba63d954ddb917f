import type { PluginListenerHandle } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import { isNative } from './device.ts';
import { onWebEvent } from './events.ts';

export type PushData = { type?: string; url?: string };

/** Whether the user allows push notifications; asks them if they haven't decided yet. */
export async function requestPushPermission(): Promise<boolean> {
	if (!isNative()) return false;
	let { receive } = await PushNotifications.checkPermissions();
	if (receive !== 'granted') ({ receive } = await PushNotifications.requestPermissions());
	return receive === 'granted';
}

export function onPushTapped(callback: (data: PushData) => void): void {
	if (isNative()) {
		void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
			callback(notification.data ?? {})
		);
	} else {
		onWebEvent<PushData>('push-tapped', callback);
	}
}

let registration: PluginListenerHandle | undefined;

/** Registers with the phone's push service. `onToken` is called now and whenever the token changes. */
export async function registerForPush(onToken: (token: string) => void): Promise<void> {
	await registration?.remove();
	registration = await PushNotifications.addListener('registration', ({ value }) => onToken(value));
	await PushNotifications.register();
}

export async function unregisterFromPush(): Promise<void> {
	if (isNative()) await PushNotifications.unregister();
}
