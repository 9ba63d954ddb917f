import type { Chapter, Position, Volume } from '#lib/core/records.ts';

/** Where reading begins in a volume, or in one of its chapters: at the page reached there, if any. */
export function startOf(
	{ number: volume, chapters: [first] }: Pick<Volume, 'number' | 'chapters'>,
	chapter: Pick<Chapter, 'number'> | undefined,
	progress?: Position
): Position {
	const reached =
		progress !== undefined &&
		progress.page > 0 &&
		(chapter ? progress.chapter === chapter.number : progress.volume === volume);
	if (!reached) return { volume, chapter: (chapter ?? first)?.number ?? 1, page: 1 };
	return { ...progress, volume };
}
