/** Functions for lists of series with some of their volumes, such as the cart. */
import type { CartVolume } from '#lib/core/records.ts';

export const volumesOf = (list: readonly { volumes: readonly CartVolume[] }[]) =>
	list.flatMap(({ volumes }) => volumes);

/** Removes a volume, and its series if no other volume is left in the list. */
export const withoutVolume = <Entry extends { volumes: { number: number }[] }>(
	list: readonly Entry[],
	isSerie: (entry: Entry) => boolean,
	number: number
): Entry[] =>
	list
		.map((entry) =>
			isSerie(entry)
				? { ...entry, volumes: entry.volumes.filter((volume) => volume.number !== number) }
				: entry
		)
		.filter(({ volumes }) => volumes.length > 0);
