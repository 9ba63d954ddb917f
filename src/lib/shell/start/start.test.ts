import { expect, test, vi } from 'vitest';
import { pageAfterChange } from './network-rules.ts';
import { createStep } from './step.ts';

const gone = { wasOffline: false, offline: true, signedIn: true };

test.each([
	[{ ...gone, route: '/home' }, '/offline'],
	[{ ...gone, route: '/home', signedIn: false }, undefined],
	[{ ...gone, route: '/home', wasOffline: true }, undefined],
	[{ ...gone, route: '/download' }, undefined],
	[{ ...gone, route: '/library' }, '/offline'],
	[{ ...gone, route: '/library/download/[slug]' }, undefined],
	[{ ...gone, route: '/serie/[slug]/[...page]/reader' }, undefined],
	[{ ...gone, route: '/settings/download' }, undefined],
	[{ ...gone, wasOffline: true, offline: false, route: '/home' }, undefined]
])('the connection changes: %o', (change, page) => expect(pageAfterChange(change)).toBe(page));

test('a step that fails or hangs keeps nobody waiting, and is done once', async () => {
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
	// It still runs: no second one beside it.
	const joined = step();
	expect(work).toHaveBeenCalledTimes(2);
	finish(true);
	await joined;
	await step();
	expect(work).toHaveBeenCalledTimes(2);
	vi.useRealTimers();
});
