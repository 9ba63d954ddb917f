import type { LibraryUserData } from '#lib/core/records.ts';
import { hasGallery } from '../volumes/gallery/gallery-entries.ts';

export type SerieOption = 'download' | 'advice' | 'gallery' | 'playlist' | 'share' | 'remove';

/** Returns the options in the menu of a series' page. */
export function serieOptions(
	serie: Parameters<typeof hasGallery>[0],
	{ format, purchased }: LibraryUserData
): SerieOption[] {
	const offers: Record<SerieOption, boolean> = {
		download: Boolean(purchased?.length),
		advice: true,
		gallery: hasGallery(serie),
		playlist: true,
		share: true,
		remove: Boolean(format?.length)
	};
	return (Object.keys(offers) as SerieOption[]).filter((option) => offers[option]);
}
