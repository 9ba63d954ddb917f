import { CommunityDevice } from '@capacitor-community/device';
import { Capacitor } from '@capacitor/core';
import { Device, type DeviceInfo as Info } from '@capacitor/device';

export type Platform = 'web' | 'ios' | 'android';

export function getPlatform(): Platform {
	return Capacitor.getPlatform() as Platform;
}

export const isNative = () => getPlatform() !== 'web';

/** A browser that stores nothing for the app is a new device at each load. */
const passingId = { identifier: Math.random().toString(36).slice(2) };

/** What the phone tells of itself, with its identifier. */
export async function readDeviceInfo(): Promise<Info & { deviceId: string }> {
	const known = Device.getId().catch(() => passingId);
	const [info, { identifier }] = await Promise.all([Device.getInfo(), known]);
	return { ...info, deviceId: identifier };
}

/** Of the whole device, in bytes; a browser tells what it would leave to the app. */
export interface StorageFigures {
	total: number;
	free: number;
	/** All that the app takes of it, where the device tells. */
	used?: number;
}

/** Nothing where the device doesn't tell. */
export async function readStorage(): Promise<StorageFigures | undefined> {
	try {
		if (!isNative()) {
			const { quota = 0, usage = 0 } = await navigator.storage.estimate();
			return quota ? { total: quota, free: quota - usage, used: usage } : undefined;
		}
		const { realDiskTotal: total, realDiskFree: free } = await CommunityDevice.getInfo();
		return total && free !== undefined ? { total, free } : undefined;
	} catch {
		return undefined;
	}
}
