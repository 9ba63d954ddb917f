import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/**
 * Volumes listed for download: bought ones, those of the subscription, and any with chapters on the
 * device, because the reader also stores chapters of other volumes.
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
