/** Series with some of their volumes each: in the cart, or about to be bought. */
import type { CartVolume } from '#lib/core/records.ts';

export const volumesOf = (list: readonly { volumes: readonly CartVolume[] }[]) =>
	list.flatMap(({ volumes }) => volumes);

/** A series that has none left goes too. */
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
