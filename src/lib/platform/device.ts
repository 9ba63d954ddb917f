import { Capacitor, registerPlugin } from '@capacitor/core';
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

/** Of the whole device, in bytes; a browser tells what it would leave to the app. */
export interface StorageFigures {
	total: number;
	free: number;
}

const disk = registerPlugin<{
	getInfo: () => Promise<{ realDiskTotal?: number; realDiskFree?: number }>;
}>('CommunityDevice', {
	web: {
		async getInfo() {
			const { quota = 0, usage = 0 } = await navigator.storage.estimate();
			return { realDiskTotal: quota, realDiskFree: quota - usage };
		}
	}
});

/** Nothing where the device doesn't tell. */
export async function readStorage(): Promise<StorageFigures | undefined> {
	try {
		const { realDiskTotal: total, realDiskFree: free } = await disk.getInfo();
		return total && free !== undefined ? { total, free } : undefined;
	} catch {
		return undefined;
	}
}
