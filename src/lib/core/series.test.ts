import { expect, test } from 'vitest';
import type { Volume } from './records.ts';
import { flattenChapters, getMainPaperEdition, markFirstPageLeft } from './series.ts';

const volume = (number: number, chapters: object[]) => ({ number, chapters }) as unknown as Volume;
const chapter = (number: number, pages: number, extra?: number[]) => ({ number, pages, extra });

test('alternates the side of the first page after an odd number of pages', () => {
	const sides = (chapters: object[]) =>
		markFirstPageLeft([volume(1, chapters)])[0]!.chapters!.map(
			(marked) => (marked as { firstPageLeft?: boolean }).firstPageLeft
		);
	expect(sides([chapter(3, 9, []), chapter(1, 20, []), chapter(2, 21, [])])).toEqual([
		true,
		true,
		false
	]);
	expect(sides([chapter(1, 20), chapter(2, 21), chapter(3, 9)])).toEqual([true, false, true]);
});

test('returns the chapters of all volumes in reading order', () => {
	const volumes = [volume(2, [chapter(3, 1)]), volume(1, [chapter(2, 1), chapter(1, 1)])];
	const flat = flattenChapters(volumes, { purchased: [{ volume: 2 }] } as never);
	expect(flat.map(({ number, volume, purchased }) => [number, volume, purchased])).toEqual([
		[1, 1, false],
		[2, 1, false],
		[3, 2, true]
	]);
});

test('returns the main paper edition', () => {
	const edition = (name: string, length: number) => ({ name, volumes: Array(length).fill({}) });
	const editions = [{ name: 'Prima' }];
	const of = (...paperEditions: object[]) =>
		getMainPaperEdition({ editions, userData: { paperEditions } as never });
	expect(getMainPaperEdition({ editions, userData: {} })).toEqual({ name: '', length: 0 });
	expect(of()).toEqual({ name: 'Prima', length: 0 });
	expect(of(edition('A', 3), edition('B', 7))).toEqual({ name: 'B', length: 7 });
	expect(of(edition('A', 5), edition('B', 5)).name).toBe('A');
});
