import { expect, test, vi } from 'vitest';
import { Prefetch } from './prefetch.ts';

test('returns a prefetched response once, while it is fresh', async () => {
	vi.useFakeTimers();
	const ahead = new Prefetch<string>();
	const signals: AbortSignal[] = [];
	const ask = () =>
		ahead.ask('a', async (signal) => {
			signals.push(signal);
			return 'answer';
		});
	void ask();
	void ask();
	expect(ahead.take('b')).toBeUndefined();
	expect(await ahead.take('a')).toBe('answer');
	expect(ahead.take('a')).toBeUndefined();
	void ask();
	vi.advanceTimersByTime(5000);
	expect(ahead.take('a')).toBeUndefined();
	expect(signals.map(({ aborted }) => aborted)).toEqual([false, true]);
	vi.useRealTimers();
});
