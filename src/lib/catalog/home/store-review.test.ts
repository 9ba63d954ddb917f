import dayjs from 'dayjs';
import { expect, test, vi } from 'vitest';
import type { StoreReviewActions } from '#lib/core/store-review.ts';
import { isTimeToAsk } from './store-review.ts';

vi.mock('#lib/platform/store-review.ts', () => ({}));

const now = dayjs('2026-05-20T12:00:00Z');
const daysAgo = (days: number) => now.subtract(days, 'day').toISOString();
const paths = (count: number) => Array.from({ length: count }, (_, index) => `serie-${index}`);

test.each<[string, Partial<StoreReviewActions> | undefined, string | undefined, boolean]>([
	['nothing recorded', undefined, undefined, false],
	[
		'just below both limits',
		{ readerSeries: paths(9), advicedSeries: paths(14) },
		undefined,
		false
	],
	['ten series read', { readerSeries: paths(10) }, undefined, true],
	['fifteen series recommended', { advicedSeries: paths(15) }, undefined, true],
	['a volume bought', { volumeBought: true }, undefined, true],
	['asked ten days ago', { wroteReview: true }, daysAgo(10), false],
	['asked two weeks ago', { wroteReview: true }, daysAgo(15), true]
])('%s', (_, actions, lastDate, expected) => {
	expect(isTimeToAsk(actions, lastDate, now)).toBe(expected);
});
