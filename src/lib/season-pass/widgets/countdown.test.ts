import { expect, test } from 'vitest';
import { timeLeft, timeLeftText } from './countdown.ts';

const NOW = Date.parse('2026-05-10T12:00:00Z');

test.each([
	['2026-05-12T17:07:30Z', '2g : 5h : 07m'],
	['2026-05-11T11:59:59Z', '23h : 59m'],
	['2026-05-10T12:00:00Z', '0h : 00m'],
	['2026-05-10T11:59:59Z', undefined],
	['', undefined]
])('formats the time left until %s', (target, expected) => {
	const left = timeLeft(target, NOW);
	expect(left && timeLeftText(left)).toBe(expected);
});
