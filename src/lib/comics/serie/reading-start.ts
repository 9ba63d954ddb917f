import type { Position } from '#lib/core/records.ts';

type Numbered = { number: number };

/** Where reading begins in a volume, or in one of its chapters: at the page reached there, if any. */
export function startOf(
	{ number: volume, chapters: [first] }: Numbered & { chapters: Numbered[] },
	chapter: Numbered | undefined,
	progress?: Position
): Position {
	const reached =
		progress !== undefined &&
		progress.page > 0 &&
		(chapter ? progress.chapter === chapter.number : progress.volume === volume);
	if (!reached) return { volume, chapter: (chapter ?? first)?.number ?? 1, page: 1 };
	return { ...progress, volume };
}
