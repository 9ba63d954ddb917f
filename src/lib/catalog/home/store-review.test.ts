import dayjs from 'dayjs';
import { expect, test, vi } from 'vitest';
import type { StoreReviewActions } from '#lib/core/store-review.ts';
import { isTimeToAsk } from './store-review.ts';

vi.mock('#lib/platform/store-review.ts', () => ({}));

const now = dayjs('2026-05-20T12:00:00Z');
const daysAgo = (days: number) => now.subtract(days, 'day').toISOString();
const paths = (count: number) => Array.from({ length: count }, (_, index) => `serie-${index}`);

test.each<[string, Partial<StoreReviewActions> | undefined, string | undefined, boolean]>([
	['not without recorded actions', undefined, undefined, false],
	[
		'not after nine series read and fourteen recommended',
		{ readerSeries: paths(9), advicedSeries: paths(14) },
		undefined,
		false
	],
	['after ten series read', { readerSeries: paths(10) }, undefined, true],
	['after fifteen series recommended', { advicedSeries: paths(15) }, undefined, true],
	['after the purchase of a volume', { volumeBought: true }, undefined, true],
	['not again after ten days', { wroteReview: true }, daysAgo(10), false],
	['again after two weeks', { wroteReview: true }, daysAgo(15), true]
])('asks for a store review: %s', (_, actions, lastDate, expected) => {
	expect(isTimeToAsk(actions, lastDate, now)).toBe(expected);
});
