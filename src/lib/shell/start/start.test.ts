import { expect, test, vi } from 'vitest';
import { needsOfflinePage } from './network-rules.ts';
import { createStep } from './step.ts';

const gone = { wasOffline: false, offline: true, signedIn: true };

test.each([
	[{ ...gone, route: '/home' }, true],
	[{ ...gone, route: '/home', signedIn: false }, false],
	[{ ...gone, route: '/home', wasOffline: true }, false],
	[{ ...gone, route: '/download' }, false],
	[{ ...gone, route: '/library' }, true],
	[{ ...gone, route: '/library/download/[slug]' }, false],
	[{ ...gone, route: '/serie/[slug]/[...page]/reader' }, false],
	[{ ...gone, route: '/settings/download' }, false],
	[{ ...gone, route: '/settings/documentation/terms' }, false],
	[{ ...gone, route: '/support' }, false],
	[{ ...gone, route: '/support/tickets' }, true],
	[{ ...gone, wasOffline: true, offline: false, route: '/home' }, false]
])('decides whether to open the offline page: %j', (change, hides) =>
	expect(needsOfflinePage(change)).toBe(hides)
);

test('a failed step doesn’t block the start and is repeated until it succeeds', async () => {
	vi.useFakeTimers();
	vi.spyOn(console, 'warn').mockImplementation(() => {});
	let finish = (_: boolean) => {};
	const work = vi
		.fn<() => Promise<boolean>>()
		.mockRejectedValueOnce(new Error('down'))
		.mockImplementationOnce(() => new Promise((resolve) => (finish = resolve)));
	const step = createStep(100, work);

	await step();
	const hanging = step();
	await vi.advanceTimersByTimeAsync(100);
	await hanging;
	// The second call must not start the work again while it is running.
	const joined = step();
	expect(work).toHaveBeenCalledTimes(2);
	finish(true);
	await joined;
	await step();
	expect(work).toHaveBeenCalledTimes(2);
	vi.useRealTimers();
});
