import { Capacitor, registerPlugin } from '@capacitor/core';
import { Device, type DeviceInfo as Info } from '@capacitor/device';

export type Platform = 'web' | 'ios' | 'android';

export function getPlatform(): Platform {
	return Capacitor.getPlatform() as Platform;
}

export const isNative = () => getPlatform() !== 'web';

/** Random device ID, new at each load, for browsers that block storage. */
const temporaryId = { identifier: Math.random().toString(36).slice(2) };

export async function readDeviceInfo(): Promise<Info & { deviceId: string }> {
	const id = Device.getId().catch(() => temporaryId);
	const [info, { identifier }] = await Promise.all([Device.getInfo(), id]);
	return { ...info, deviceId: identifier };
}

/** Storage in bytes: of the whole device, or in browsers the app's quota. */
export interface StorageFigures {
	total: number;
	free: number;
	/** Storage used by this app. Undefined on phones. */
	used?: number;
}

/** The app's own plugin, in `CapacitorView.swift` and `DeviceStoragePlugin.java`. */
const DeviceStorage = registerPlugin<{ getInfo(): Promise<StorageFigures> }>('DeviceStorage');

/** Undefined if the device doesn't report its storage. */
export async function readStorage(): Promise<StorageFigures | undefined> {
	try {
		if (!isNative()) {
			const { quota = 0, usage = 0 } = await navigator.storage.estimate();
			return quota ? { total: quota, free: quota - usage, used: usage } : undefined;
		}
		return await DeviceStorage.getInfo();
	} catch {
		return undefined;
	}
}
