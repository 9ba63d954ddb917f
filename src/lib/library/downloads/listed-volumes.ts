import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { currentTime } from '#lib/core/app-return.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/**
 * Returns the volumes that the user can download, and all with chapters on the device, for example
 * simultaneous publications, whose chapters are downloaded in the reader.
 */
export const listedVolumes = (
	volumes: Volume[],
	isOwned: (volume: number) => boolean,
	isOnDevice: (volume: number) => boolean,
	now = currentTime()
) =>
	volumes.filter(
		(volume) =>
			volume.chapters?.length > 0 &&
			(isOnDevice(volume.number) ||
				(volume.number !== SIMULPUB_VOLUME &&
					isReleased(volume, now) &&
					(volume.subscription || isOwned(volume.number))))
	);
