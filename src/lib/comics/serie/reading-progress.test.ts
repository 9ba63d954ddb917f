/*
 * Checks how a reading position turns into percentages for a volume and for its first chapter.
 */
import { expect, test } from 'vitest';
import { chapterPercent, volumePercent } from './reading-progress.ts';

const at = (chapter: number, page = 1) => ({ volume: 2, chapter, page });
const chapters = [5, 6, 7, 8].map((number) => ({ number, pages: 20 }));

// At chapter 5, page 10, one of four chapters is started (25) and 10 of 20 pages are read (50).
test.each([
	[undefined, 0, 0],
	[at(4, 9), 0, 0],
	[at(5, 0), 25, 0],
	[at(5, 10), 25, 50],
	[at(5, 99), 25, 100],
	[at(7, 3), 75, 100],
	[at(9), 100, 100],
	// Earlier versions of the app stored the numbers as strings.
	[JSON.parse('{ "volume": "4", "chapter": "10", "page": "2" }'), 100, 100]
])('progress at %o', (progress, volume, firstChapter) => {
	expect(volumePercent(chapters, progress)).toBe(volume);
	expect(chapterPercent(chapters[0], progress)).toBe(firstChapter);
});
