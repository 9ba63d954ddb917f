import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/**
 * Volumes that the user can download, and any with chapters on the device: the reader also stores others.
 */
export const volumesToKeep = (
	volumes: Volume[],
	isOwned: (volume: number) => boolean,
	isOnDevice: (volume: number) => boolean,
	now = Date.now()
) =>
	volumes.filter(
		(volume) =>
			volume.chapters?.length > 0 &&
			(isOnDevice(volume.number) ||
				(volume.number !== SIMULPUB_VOLUME &&
					isReleased(volume, now) &&
					(volume.subscription || isOwned(volume.number))))
	);
