import type { Adaptation } from '#lib/core/records.ts';

/** Types of adaptations in display order. `picture` is the image's file name. */
export const ADAPTATION_KINDS: { type: Adaptation['type']; name: string; picture: string }[] = [
	{ type: 'film', name: 'Film', picture: 'film' },
	{ type: 'serieTv', name: 'Serie', picture: 'serie' },
	{ type: 'anime', name: 'Anime', picture: 'anime' }
];
