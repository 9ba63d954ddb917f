import { expect, test } from 'vitest';
import { SIMULPUB_VOLUME } from '#lib/core/records.ts';
import { startOf } from './reading-start.ts';

const volume = { number: 5, chapters: [{ number: 16 }, { number: 17 }] };
const read = { volume: 5, chapter: 17, page: 4 };

test.each([
	['in it', read, read],
	['in its chapter before it was released', { ...read, volume: SIMULPUB_VOLUME }, read],
	['in another one', { volume: 4, chapter: 15, page: 4 }, { volume: 5, chapter: 16, page: 1 }]
])('opens a volume at the right page if the user has read %s', (_, progress, start) => {
	expect(startOf(volume, undefined, progress)).toEqual(start);
});
