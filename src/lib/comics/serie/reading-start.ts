import type { Position } from '#lib/core/records.ts';

type Numbered = { number: number };

/** Returns the position to open in a volume or chapter: the last page read in it, or its first page. */
export function startOf(
	{ number: volume, chapters }: Numbered & { chapters: Numbered[] },
	chapter: Numbered | undefined,
	progress?: Position
): Position {
	const reached =
		progress !== undefined &&
		progress.page > 0 &&
		(chapter
			? progress.chapter === chapter.number
			: progress.volume === volume ||
				// The chapter may have moved to this volume since it was read.
				chapters.some(({ number }) => number === progress.chapter));
	if (!reached) return { volume, chapter: (chapter ?? chapters[0])?.number ?? 1, page: 1 };
	return { ...progress, volume };
}
