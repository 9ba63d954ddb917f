import type { Chapter, Position } from '#lib/core/records.ts';

/**
 * How much of a chapter has been read, in percent. Its volume tells nothing: chapters are numbered
 * through the series, and may have moved into a volume after they were read.
 */
export function readShare(
	{ number, pages }: Pick<Chapter, 'number' | 'pages'>,
	progress?: Position
): number {
	if (!progress) return 0;
	// Old records hold texts.
	const [atChapter, atPage] = [Number(progress.chapter), Number(progress.page)];
	if (atChapter !== number) return atChapter > number ? 100 : 0;
	return pages > 0 ? Math.min(100, (atPage * 100) / pages) : 0;
}
