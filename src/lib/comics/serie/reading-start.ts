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
		// Not by volume, because the chapter may have moved to this one since it was read.
		(chapter ? [chapter] : chapters).some(({ number }) => number === progress.chapter);
	if (!reached) return { volume, chapter: (chapter ?? chapters[0])?.number ?? 1, page: 1 };
	return { ...progress, volume };
}
