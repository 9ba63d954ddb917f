import type { Position } from '#lib/core/records.ts';

/** How much of a chapter has been read, in percent. */
export function readShare(
	{ volume, chapter, pages }: { volume: number; chapter: number; pages: number },
	progress?: Position
): number {
	if (!progress) return 0;
	// Old records hold texts.
	const [atVolume, atChapter, atPage] = [progress.volume, progress.chapter, progress.page].map(
		Number
	);
	if (atVolume !== volume) return atVolume! > volume ? 100 : 0;
	if (atChapter !== chapter) return atChapter! > chapter ? 100 : 0;
	return pages > 0 ? Math.min(100, (atPage! * 100) / pages) : 0;
}
