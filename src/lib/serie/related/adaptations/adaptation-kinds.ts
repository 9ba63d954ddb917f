import type { Adaptation } from '#lib/core/records.ts';

/** What the series can have become, in the order of the filter; each picture lies under its name. */
export const ADAPTATION_KINDS: { type: Adaptation['type']; name: string; picture: string }[] = [
	{ type: 'film', name: 'Film', picture: 'film' },
	{ type: 'serieTv', name: 'Serie', picture: 'serie' },
	{ type: 'anime', name: 'Anime', picture: 'anime' }
];
