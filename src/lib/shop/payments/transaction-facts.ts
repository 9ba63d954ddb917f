import { SvelteSet } from 'svelte/reactivity';
import { currentTime } from '#lib/core/app-return.ts';
import type { Transaction, TransactionStatus, UserSubscription } from '#lib/core/records.ts';

/** Kind of purchase. */
export type TransactionVariant = 'volumes' | 'coins' | 'subscription';
/** Adds "rejected" for a rejected refund. */
export type ShownStatus = TransactionStatus | 'rejected';

/** IDs of purchases for which the user has requested a refund since their list was loaded. */
const requested = new SvelteSet<string>();

export const markRefundRequested = ({ _id }: Transaction) => void requested.add(_id);

export function statusOf({ _id, status, refunded }: Transaction): ShownStatus {
	if (refunded?.status === 'rejected') return 'rejected';
	return status === 'paid' && requested.has(_id) ? 'to_be_refunded' : status;
}

export const STATUS_COLOURS: Record<ShownStatus, string> = {
	paid: 'text-green-text',
	not_paid: 'text-red-text',
	to_be_refunded: 'text-amber',
	refunded: 'text-blue-text',
	rejected: 'text-red-text'
};

/**
 * "request" if the app has a form for the refund, otherwise the translation key of a notice that
 * explains where to request it.
 */
export type RefundWay = 'request' | { notice: string };

/** Returns undefined if a refund isn't possible. */
export function refundWay(
	transaction: Transaction,
	variant: TransactionVariant,
	subscription: Partial<UserSubscription> = {},
	now = currentTime()
): RefundWay | undefined {
	const { gift, gateway } = transaction;
	if (statusOf(transaction) !== 'paid' || gift) return undefined;
	if (variant === 'subscription') {
		if (subscription.gateway === 'google') return { notice: 'ctx.transactions.refund.google' };
		return isRunning(transaction, subscription, now) ? 'request' : undefined;
	}
	if (variant === 'coins' && (gateway === 'google' || gateway === 'apple')) {
		return { notice: `ctx.transactions.refund.coin.${gateway}` };
	}
	return 'request';
}

/**
 * Whether the transaction paid for the current subscription. Only that one can be refunded, because a
 * refund ends the subscription.
 */
function isRunning(
	{ subPeriod, type, billingPeriod }: Transaction,
	{ plan, billingPeriod: period }: Partial<UserSubscription>,
	now: number
): boolean {
	if (subPeriod && Date.parse(subPeriod.end) < now) return false;
	return !plan || (plan.type === type && period === billingPeriod);
}

interface Parties {
	payer: { name?: string; email?: string };
	/** E-mail address or username; undefined if the account was deleted. */
	receiver?: string;
}

export function partiesOf({ payer, user, receiver, gift }: Transaction): Parties {
	const email = payer?.email || user?.email;
	return {
		payer: { name: payer?.username || user?.username, email },
		receiver: receiver || gift ? receiver?.email || receiver?.username : email
	};
}
