import { isReleased } from '#lib/comics/serie/reading-verdict.ts';
import { SIMULPUB_VOLUME, type Volume } from '#lib/core/records.ts';

/** The volumes that the user can have on the device: those bought, and those of the subscription. */
export const volumesToKeep = (
	volumes: Volume[],
	isOwned: (volume: number) => boolean,
	now = Date.now()
) =>
	volumes.filter(
		(volume) =>
			volume.number !== SIMULPUB_VOLUME &&
			volume.chapters?.length > 0 &&
			isReleased(volume, now) &&
			(volume.subscription || isOwned(volume.number))
	);
