import { SIMULPUB_VOLUME, type Chapter, type Position } from '#lib/core/records.ts';

/** Position in a URL. Missing and invalid numbers are undefined. */
export type RequestedPosition = Partial<Position>;

/** Parses "/serie/<series>/<volume>/<chapter>/<page>/reader". */
export function readAddress(path: string): { pathName: string; requested: RequestedPosition } {
	const [, , pathName = '', ...place] = path.split('/');
	const [volume, chapter, page] = place.map((part) => (/^\d+$/.test(part) ? Number(part) : NaN));
	const known = (number = NaN) => (number > 0 ? number : undefined);
	return {
		pathName: decodeURIComponent(pathName),
		requested: { volume: known(volume), chapter: known(chapter), page: known(page) }
	};
}

/**
 * Returns the existing position closest to the requested one. Some links only specify the volume
 * correctly ("3/1/1" means the beginning of volume 3), and chapters are moved to a volume when it is
 * complete.
 */
export function findPosition(
	chapters: Chapter[],
	{ volume, chapter, page = 1 }: RequestedPosition
): Position | undefined {
	const byNumber = chapters.filter(({ number }) => number === chapter);
	const volumeStart =
		volume === SIMULPUB_VOLUME ? undefined : chapters.find((entry) => entry.volume === volume);
	const exact = byNumber.find((entry) => entry.volume === volume);
	const moved = volumeStart ? undefined : byNumber[0];
	const found = exact ?? moved ?? volumeStart ?? chapters[0];
	if (!found) return undefined;
	const isAsked = found === exact || found === moved;
	return {
		volume: found.volume ?? 1,
		chapter: found.number,
		// `pages` is missing in some records.
		page: isAsked ? Math.min(page, found.pages || page) : 1
	};
}
