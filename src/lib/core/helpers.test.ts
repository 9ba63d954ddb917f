import { expect, test } from 'vitest';
import {
	downloadNotificationId,
	dropEmptyValues,
	formatBytes,
	formatCompactNumber,
	formatWhole,
	splitAtMatch
} from './helpers.ts';

test.each([
	[formatWhole(999), '999'],
	[formatWhole(1234567), '1.234.567'],
	[formatWhole(Infinity), ''],
	[formatCompactNumber(999), '999'],
	[formatCompactNumber('1234'), '1.23K'],
	[formatCompactNumber(1996), '1.99K'],
	[formatCompactNumber(1_250_000), '1.25M'],
	[formatBytes(1500), '1.5KB'],
	[formatBytes(1.5e9), '1.5GB']
])('the formatted number %s should be %s', (actual, expected) => expect(actual).toBe(expected));

test.each([
	['planet', 'AN', 'pl|an|et'],
	['axb', 'a.b', 'axb||'],
	['La città', 'ITTA', 'La c|ittà|'],
	['rock', '', 'rock||']
])('splits "%s" at "%s"', (text, typed, parts) =>
	expect(splitAtMatch(text, typed).join('|')).toBe(parts)
);

test('notification IDs differ per chapter', () => {
	expect(downloadNotificationId('serie', 1, 12)).not.toBe(downloadNotificationId('serie', 2, 11));
});

test('removes empty filter values', () => {
	const filter = { title: '', genres: ['a'], tags: [], volumes: 0, paper: false, sort: 'asc' };
	expect(dropEmptyValues(filter)).toEqual({ genres: ['a'], sort: 'asc' });
});
