import { Capacitor } from '@capacitor/core';
import { Device, type DeviceInfo as Info } from '@capacitor/device';

export { Device as devicePlugin };

export type Platform = 'web' | 'ios' | 'android';

export function getPlatform(): Platform {
	return Capacitor.getPlatform() as Platform;
}

export const isNative = () => getPlatform() !== 'web';

/** What the phone tells of itself, with its identifier. */
export async function readDeviceInfo(): Promise<Info & { deviceId: string }> {
	const [info, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()]);
	return { ...info, deviceId: identifier };
}
