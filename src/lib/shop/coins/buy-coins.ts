/** Buying coins, followed to its end whatever becomes of the screen that it began on. */
import { get } from 'svelte/store';

import { addWalletBalance, getWallet } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import type { CoinPackage, PaymentGateway, PurchaseTransactionResult } from '#lib/core/records.ts';
import { checkoutInProgress, wallet } from '#lib/core/stores.ts';
import { checkOut, forgetPayment, mustBePaid, type CoinPayment } from '../checkout/checkout.ts';
import { correctResult, showResult } from '../checkout/purchase-result.ts';
import { tryLater, tryRepeatedly } from '../checkout/tries.ts';
import { codeErrorKey } from './code-errors.ts';

type Status = PurchaseTransactionResult['status'];

const PAUSE_MS = 500;

/** The wallet's total from which on the coins have arrived: what is spent meanwhile is missing from it. */
let paidFrom = 0;
let known = 0;
wallet.subscribe(({ total }) => {
	paidFrom -= Math.max(0, known - total);
	known = total;
});

/** Whoever begins a second payment doesn't wait for the first one any more. */
let latest = 0;

/** Shows that it is under way, and tells whether its answer still counts. */
function begin(): () => boolean {
	const own = ++latest;
	checkoutInProgress.set(true);
	return () => own === latest;
}

/**
 * Lets the user pay for a package and shows how it ended. Resolves to that, or to nothing when the
 * package can still be bought from where the user is. To be called within the tap.
 */
export async function buyCoins(
	{ _id: packId, amount }: CoinPackage,
	gateway: PaymentGateway,
	referralCode?: string
): Promise<Status | undefined> {
	const counts = begin();
	const answer = await checkOut({
		kind: 'coins',
		order: async () => {
			const [now, order] = await Promise.all([
				getWallet(),
				mustBePaid(addWalletBalance({ packId, gateway, referralCode }))
			]);
			if (now.error) return now;
			wallet.set(now.data);
			paidFrom = now.data.total + amount;
			return order;
		},
		payment: () => ({ paidFrom })
	});
	if (!counts()) return undefined;
	if (answer && !answer.error) return follow(counts);
	if (answer && !answer.data.startsWith('REFERRAL_ERROR.')) {
		showGenericError();
		return end('failure').status;
	}
	checkoutInProgress.set(false);
	// The code can be taken off, and the package bought all the same.
	if (answer) showNotice(get(t)(codeErrorKey(answer.data)));
	return undefined;
}

/** For a payment over which the app was closed or loaded anew. */
export function resumeCoins(payment: CoinPayment): Promise<Status | undefined> {
	({ paidFrom } = payment);
	return follow(begin());
}

/** Looks into the wallet until the coins are there: what the payment page says doesn't get here. */
async function follow(counts: () => boolean): Promise<Status | undefined> {
	const look = async () => {
		if (!counts()) return false;
		const answer = await getWallet();
		if (!counts()) return false;
		// Without an answer nobody knows: the payment may have gone through.
		if (answer.error || answer.data.total < paidFrom) return undefined;
		wallet.set(answer.data);
		return true;
	};
	const paid = await tryRepeatedly(PAUSE_MS, look);
	if (!counts()) return undefined;
	void forgetPayment('coins');
	const told = end(paid ? 'success' : 'too-much-waiting');
	if (!paid) void tryLater(look).then((late) => late && showLate(told));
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
