/** Buys coins and determines the result, independently of the screen that started it. */
import { get } from 'svelte/store';

import { addWalletBalance, getWallet } from '#lib/core/api/shop.ts';
import { emit, subscribe } from '#lib/core/saving/events.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import type { CoinPackage, PaymentGateway, PurchaseTransactionResult } from '#lib/core/records.ts';
import { checkoutInProgress, wallet } from '#lib/core/stores.ts';
import { checkOut, deletePayment, requirePayment, type CoinPayment } from '../checkout/checkout.ts';
import { correctResult, showResult } from '../checkout/purchase-result.ts';
import { retryLater, retryRepeatedly } from '../checkout/retry.ts';
import { codeErrorKey } from './code-errors.ts';

type Status = PurchaseTransactionResult['status'];

const PAUSE_MS = 500;

/**
 * Wallet total from which the payment counts as successful. It changes when coins are spent or given in
 * the meantime.
 */
let paidFrom = 0;
let known = 0;
wallet.subscribe(({ total }) => {
	paidFrom -= Math.max(0, known - total);
	known = total;
});
subscribe('gift', ({ coins }) => (paidFrom += coins));

/** Number of the latest payment. Only its result is displayed. */
let latest = 0;

/** Displays the payment as pending. Returns a function that tells whether it is still the latest one. */
function begin(): () => boolean {
	const own = ++latest;
	checkoutInProgress.set(true);
	return () => own === latest;
}

/**
 * Opens the payment page for a package and displays the result. Resolves to undefined if the package can
 * still be bought on the current screen. Must be called synchronously in a click handler.
 */
export async function buyCoins(
	{ _id: packId, amount }: CoinPackage,
	gateway: PaymentGateway,
	referralCode?: string
): Promise<Status | undefined> {
	const isLatest = begin();
	const response = await checkOut({
		kind: 'coins',
		order: async () => {
			const [now, order] = await Promise.all([
				getWallet(),
				requirePayment(addWalletBalance({ packId, gateway, referralCode }))
			]);
			if (now.error) return now;
			wallet.set(now.data);
			paidFrom = now.data.total + amount;
			return order;
		},
		payment: () => ({ paidFrom })
	});
	if (!isLatest()) return undefined;
	if (response && !response.error) return follow(isLatest);
	if (response && !response.data.startsWith('REFERRAL_ERROR.')) {
		showGenericError();
		return end('failure').status;
	}
	checkoutInProgress.set(false);
	// After an invalid friend's code, the user can remove it and buy the package without it.
	if (response) showNotice(get(t)(codeErrorKey(response.data)));
	return undefined;
}

/** Determines the result of a payment after a restart. */
export function resumeCoins(payment: CoinPayment): Promise<Status | undefined> {
	({ paidFrom } = payment);
	return follow(begin());
}

/**
 * Polls the wallet until the coins have been added, because the payment page can't report its result to
 * the app.
 */
async function follow(isLatest: () => boolean): Promise<Status | undefined> {
	// Returning undefined continues the polling, because the payment may still be successful.
	const checkWallet = async (): Promise<'paid' | 'replaced' | undefined> => {
		if (!isLatest()) return 'replaced';
		const response = await getWallet();
		if (!isLatest()) return 'replaced';
		if (response.error || response.data.total < paidFrom) return undefined;
		wallet.set(response.data);
		return 'paid';
	};
	const outcome = await retryRepeatedly(PAUSE_MS, checkWallet);
	if (!isLatest()) return undefined;
	void deletePayment('coins');
	const told = end(outcome === 'paid' ? 'success' : 'too-much-waiting');
	if (outcome !== 'paid') {
		void retryLater(checkWallet).then((late) => late === 'paid' && showLate(told));
	}
	return told.status;
}

function showLate(told: PurchaseTransactionResult): void {
	correctResult(told, 'success');
	emit('payment', {});
}

function end(status: Status): PurchaseTransactionResult {
	const result: PurchaseTransactionResult = { status, type: 'coin' };
	showResult(result);
	checkoutInProgress.set(false);
	if (status === 'success') emit('payment', {});
	return result;
}
