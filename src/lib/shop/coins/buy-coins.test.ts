import { get } from 'svelte/store';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as api from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import {
	checkoutInProgress,
	purchaseResult,
	purchaseResultOpen,
	wallet
} from '#lib/core/stores.ts';
import { resumeCoins } from './buy-coins.ts';

vi.mock('#lib/core/api/shop.ts');

const start = 1000;
const payment = { paidFrom: start + 500 };
const walletOf = (total: number) => ({ total, balance: total, bonusCoins: 0 });
/** Times of wallet requests, in ms after the payment page was closed. */
let reads: number[];

/**
 * Mocks the responses to consecutive wallet requests; undefined means no response. The last one is
 * repeated.
 */
function answer(...totals: (number | undefined)[]) {
	vi.mocked(api.getWallet).mockImplementation(async () => {
		reads.push(Date.now());
		const total = totals.length > 1 ? totals.shift() : totals[0];
		if (total === undefined) return { data: '', error: true, statusCode: 0 };
		return { data: walletOf(total), error: false, statusCode: 200 };
	});
}

beforeEach(() => {
	reads = [];
	vi.useFakeTimers({ now: 0 });
	vi.stubGlobal('addEventListener', vi.fn());
	vi.mocked(api.refreshWallet).mockImplementation(async () => {
		const { data, error } = await api.getWallet();
		if (!error) wallet.set(data);
		return !error;
	});
});
afterEach(() => {
	purchaseResult.set({});
	purchaseResultOpen.set(false);
	vi.useRealTimers();
	vi.unstubAllGlobals();
});

const status = () => get(purchaseResult).transaction?.status;

test.each([
	['immediately', [1500], 'success', [0]],
	['at the third request', [start, start, 1500], 'success', [0, 500, 1500]],
	['after two failed requests', [undefined, undefined, 1500], 'success', [0, 500, 1500]],
	['with a bonus', [start, 1650], 'success', [0, 500]],
	['never', [start], 'too-much-waiting', [0, 500, 1500, 3500, 7500]],
	[
		'never, but a gift card adds other coins',
		[1100],
		'too-much-waiting',
		[0, 500, 1500, 3500, 7500]
	],
	['never, because all requests fail', [undefined], 'too-much-waiting', [0, 500, 1500, 3500, 7500]]
] as const)('arrival of purchased coins: %s', async (_, totals, outcome, times) => {
	answer(...totals);
	const answered = resumeCoins(payment);
	expect(get(checkoutInProgress)).toBe(true);
	await vi.advanceTimersByTimeAsync(7500);
	expect(await answered).toBe(outcome);
	expect(status()).toBe(outcome);
	expect([get(checkoutInProgress), get(purchaseResultOpen)]).toEqual([false, true]);
	expect(reads).toEqual(times);
});

test('subtracts coins spent during the payment', async () => {
	wallet.set(walletOf(start));
	answer(900);
	const answered = resumeCoins(payment);
	wallet.set(walletOf(400));
	await vi.advanceTimersByTimeAsync(500);
	expect(await answered).toBe('success');
});

test('coins given during the payment don’t count as paid', async () => {
	answer(1500);
	const answered = resumeCoins(payment);
	emit('gift', { coins: 500 });
	await vi.advanceTimersByTimeAsync(7500);
	expect(await answered).toBe('too-much-waiting');
});

test('late coins update the wallet and the open result', async () => {
	answer(start, start, start, start, start, start, 1500);
	void resumeCoins(payment);
	await vi.advanceTimersByTimeAsync(7500);
	expect(status()).toBe('too-much-waiting');
	await vi.advanceTimersByTimeAsync(60_000);
	expect(get(wallet).total).toBe(1500);
	expect(status()).toBe('success');
	const { length } = reads;
	await vi.advanceTimersByTimeAsync(3_600_000);
	expect(reads).toHaveLength(length);
});
