/*
 * Checks two decisions made when the reader opens: which page a URL leads to, and why a chapter
 * stays closed. The first table passes the position read by `readAddress` on to `findPosition`,
 * which must answer with an existing page. The last one wraps a status code, dates and purchases
 * in reader data and expects a single reason from `closedReason`.
 */
import { expect, test } from 'vitest';
import type { LibraryUserData, Volume } from '#lib/core/records.ts';
import type { ReaderData } from '../types.ts';
import { closedReason } from './closed-reason.ts';
import { findPosition, readAddress } from './find-position.ts';

const chapter = (volume: number, number: number, pages = 10) => ({ volume, number, pages });
/**
 * Chapter numbers run on across volumes, so chapter 4 is found in volume 2 even if the URL names
 * volume 7 or 9999. `2/1/8` instead stays in volume 2 and opens its first chapter, 3.
 */
const chapters = [
	chapter(1, 1),
	chapter(1, 2),
	chapter(2, 3),
	chapter(2, 4),
	chapter(9999, 5),
	chapter(9999, 6)
];

test.each([
	['a valid position', '1/2/7', [1, 2, 7]],
	['a page beyond the end of its chapter', '1/2/99', [1, 2, 10]],
	['a volume without a chapter', '2', [2, 3, 1]],
	['the beginning of a volume', '2/1/1', [2, 3, 1]],
	['a page of a chapter that isn’t in the volume', '2/1/8', [2, 3, 1]],
	['a chapter that was moved to a volume', '9999/4/6', [2, 4, 6]],
	['a volume that no longer exists', '7/4/6', [2, 4, 6]],
	['a volume and a chapter that don’t exist', '7/70/1', [1, 1, 1]],
	['a URL without a position', '', [1, 1, 1]],
	['a position of zeros', '0/0/0', [1, 1, 1]]
])('opens an existing page for %s', (_, place, [volume, number, page]) => {
	// An empty place adds no extra slash: the path is then `/serie/luna-storta/reader`.
	const { pathName, requested } = readAddress(`/serie/luna-storta/${place && `${place}/`}reader`);
	expect(pathName).toBe('luna-storta');
	expect(findPosition(chapters, requested)).toEqual({ volume, chapter: number, page });
});

test('opens a chapter without a page count', () => {
	// Without `pages` there is no known last page, so page 3 must be kept. The cast hides the
	// missing field.
	const [chapter] = [{ volume: 1, number: 1 }] as typeof chapters;
	const requested = { volume: 1, chapter: 1, page: 3 };
	expect(findPosition([chapter!], requested)).toEqual(requested);
});

test('returns undefined for a series without chapters', () => {
	expect(findPosition([], { volume: 1, chapter: 1, page: 1 })).toBeUndefined();
});

/**
 * Lies between PAST and FUTURE and is passed in, so the results don't depend on the clock.
 */
const now = Date.parse('2026-06-15T12:00:00Z');
const [PAST, FUTURE] = ['2026-06-01T00:00:00Z', '2026-07-01T00:00:00Z'];
/**
 * Has to name the same volume as `serie.volume` below, number 3.
 */
const bought: LibraryUserData = { purchased: [{ volume: 3 }] };

test.each<[string, number, Partial<Volume>, LibraryUserData, string]>([
	['another device is reading', 401, {}, {}, 'another-session'],
	['the volume wasn’t bought', 403, {}, {}, 'buy'],
	['the service still rejects a bought volume', 403, {}, bought, 'unknown'],
	['it isn’t downloaded', 404, {}, {}, 'not-downloaded'],
	[
		'the volume isn’t published yet',
		409,
		{ publicationDate: FUTURE, releaseDate: FUTURE },
		{},
		'volume-not-published'
	],
	[
		'the volume can only be preordered',
		409,
		{ publicationDate: PAST, releaseDate: FUTURE },
		{},
		'buy'
	],
	[
		'the preordered volume isn’t released yet',
		409,
		{ releaseDate: FUTURE },
		bought,
		'volume-not-released'
	],
	[
		'the service rejects a bought and released volume',
		409,
		{ releaseDate: PAST },
		bought,
		'unknown'
	]
])('a chapter is locked because %s', (_, statusCode, dates, myStats, reason) => {
	const serie = {
		info: { chaptersList: [] },
		volume: { number: 3, ...dates },
		reading: { chapter: 9 },
		myStats
	};
	const data = { error: { statusCode, data: '' }, serie } as unknown as ReaderData;
	expect(closedReason(data, true, now)).toBe(reason);
});
