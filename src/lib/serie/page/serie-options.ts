import type { LibraryUserData, Serie } from '#lib/core/records.ts';

export type SerieOption = 'download' | 'advice' | 'gallery' | 'playlist' | 'share' | 'remove';

/** Returns the options in the menu of a series' page. */
export function serieOptions(
	{ loadMode }: Pick<Serie, 'loadMode'>,
	{ format, purchased }: LibraryUserData
): SerieOption[] {
	const offers: Record<SerieOption, boolean> = {
		download: Boolean(purchased?.length),
		advice: true,
		gallery: loadMode !== 'chapter',
		playlist: true,
		share: true,
		remove: Boolean(format?.length)
	};
	return (Object.keys(offers) as SerieOption[]).filter((option) => offers[option]);
}
