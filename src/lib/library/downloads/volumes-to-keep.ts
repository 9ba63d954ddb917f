import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/**
 * The volumes that the user can have on the device, those bought and those of the subscription, and
 * whatever else is there: the reader stores chapters of others too.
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
