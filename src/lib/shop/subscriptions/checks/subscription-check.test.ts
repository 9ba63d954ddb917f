import { get } from 'svelte/store';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { SubscriptionPlan } from '#lib/core/records.ts';
import { logged, subscriptionCheckRunning, subscriptions } from '#lib/core/stores.ts';
import { SubscriptionCheck } from './subscription-check.svelte.ts';

vi.mock('#lib/core/preferences.ts');

const plan: SubscriptionPlan = {
	_id: 'p1',
	type: 'basic',
	renewalPeriod: 'month',
	price: 5,
	promo: []
};
const bought = [{ active: true, autoRenewal: true, plan }];
const old = [{ active: false, plan }];

const reads = vi.fn<() => Response>();
/** Duration of all five attempts with their pauses. */
const LONG_MS = 20_000;

beforeEach(() => {
	vi.useFakeTimers();
	reads.mockReset();
	vi.stubGlobal('fetch', async (url: string) =>
		url.includes('/subscription/active') ? reads() : Response.json({})
	);
	logged.set('anna');
	subscriptions.set(old);
});
afterEach(() => {
	vi.useRealTimers();
	vi.unstubAllGlobals();
});

const answer = (body: unknown, status = 200) => Response.json(body, { status });

test.each([
	['immediately', [bought], 'success', 1],
	['at the last request', [old, old, old, old, bought], 'success', 5],
	['after the last request', [old, old, old, old, old, bought], 'waiting', 5],
	['never, because the service fails', [old, old, undefined, bought], 'error', 3]
])('arrival of a paid plan: %s', async (_, answers, result, calls) => {
	for (const records of answers) {
		reads.mockImplementationOnce(() => (records ? answer(records) : answer({}, 500)));
	}
	const check = new SubscriptionCheck({ from: 'not_subbed', to: plan });
	expect(get(subscriptionCheckRunning)).toBe(true);
	// After the session has expired, polling continues when the user has signed in again.
	logged.set('a new session');
	await vi.advanceTimersByTimeAsync(LONG_MS);
	expect([check.result, reads.mock.calls.length]).toEqual([result, calls]);
	expect(get(subscriptionCheckRunning)).toBe(false);
	expect(get(subscriptions)).toEqual(result === 'success' ? bought : old);
});

test('ignores a response after the page was left', async () => {
	const { promise, resolve } = Promise.withResolvers<Response>();
	vi.stubGlobal('fetch', () => promise);
	const check = new SubscriptionCheck({ from: 'not_subbed', to: plan });
	check.leave();
	resolve(answer(bought));
	await vi.advanceTimersByTimeAsync(LONG_MS);
	expect([check.result, get(subscriptions)]).toEqual([undefined, old]);
});
