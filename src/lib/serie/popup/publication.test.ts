import { expect, test } from 'vitest';
import { publicationOf, tagsOf } from './publication.ts';

const now = new Date('2026-06-01');

test.each([
	['1970-01-01T00:00:00.000Z', '2001-05-05', 'announced', '', true],
	['2015-03-01', '2015-11-01', 'announced', '2015', true],
	['2026-03-01', undefined, 'announced', '2026', true],
	['2015-03-01', '2019-11-01', 'ended', '2015 – 2019', true],
	['2015-03-01', undefined, 'ongoing', 'dal 2015', true],
	['2015-03-01', undefined, 'not_available', 'dal 2015', false],
	[undefined, undefined, 'ongoing', '', true],
	['presto', undefined, 'ongoing', '', true]
] as const)(
	'publication from %s to %s with the status %s',
	(startDate, endDate, status, years, showStatus) => {
		expect(publicationOf({ startDate, endDate, status }, now)).toEqual({ years, showStatus });
	}
);

test.each([
	[['a'], ['b', 'c', 'd'], 3, 'abc'],
	[['a'], ['b', 'c', 'd'], 2, 'ab'],
	[['a'], ['a', 'b'], 3, 'ab'],
	[['a', 'b', 'c', 'd'], ['e'], 3, 'abcd']
])('tags for the genres %o and subgenres %o with room for %i', (genres, subgenres, room, tags) => {
	expect(tagsOf({ genres, subgenres }, room).join('')).toBe(tags);
});
