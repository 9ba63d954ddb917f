import { expect, test } from 'vitest';
import type { Notification } from '#lib/core/records.ts';
import { groupByPeriod } from './periods.ts';

const periodOf = (createdAt: string, now: string) =>
	groupByPeriod([{ createdAt } as Notification], now)[0]!.period;

test.each([
	['2026-06-17T00:00', 'today'],
	['2026-06-18T09:00', 'today'],
	['2026-06-16T23:59', 'this_week'],
	['2026-06-10T00:00', 'this_week'],
	['2026-06-09T23:59', 'this_month'],
	['2026-05-17T00:00', 'this_month'],
	['2026-05-16T23:59', 'this_year'],
	['2025-06-17T00:00', 'this_year'],
	['2025-06-16T23:59', 'last_years']
])('on 17 June 2026, %s belongs to %s', (createdAt, period) => {
	expect(periodOf(createdAt, '2026-06-17T15:00')).toBe(period);
});

test('handles months with fewer days', () => {
	expect(periodOf('2026-02-28T08:00', '2026-03-31T12:00')).toBe('this_month');
	expect(periodOf('2026-02-27T08:00', '2026-03-31T12:00')).toBe('this_year');
});
