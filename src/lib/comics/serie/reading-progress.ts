/** Reading progress in percent. Chapters are numbered across the whole series. */
import type { Chapter, Position } from '#lib/core/records.ts';

export function chapterPercent(
	chapter: Pick<Chapter, 'number' | 'pages'> | undefined,
	progress: Position | undefined
): number {
	if (!chapter || !progress || progress.chapter < chapter.number) return 0;
	if (progress.chapter > chapter.number) return 100;
	return chapter.pages > 0 ? Math.min(100, (progress.page * 100) / chapter.pages) : 0;
}

/** Percentage of the volume's chapters that the user has started. */
export function volumePercent(
	chapters: readonly Pick<Chapter, 'number'>[],
	progress: Position | undefined
): number {
	if (!progress || chapters.length === 0) return 0;
	if (progress.chapter > chapters.at(-1)!.number) return 100;
	const index = chapters.findIndex(({ number }) => number === progress.chapter);
	return ((index + 1) / chapters.length) * 100;
}
