import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/**
 * Volumes that the user can download, and volumes with chapters on the device. These can be others,
 * because the reader stores every chapter that it opens.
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
