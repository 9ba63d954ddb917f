import { SvelteSet } from 'svelte/reactivity';
import type { Transaction, TransactionStatus, UserSubscription } from '#lib/core/records.ts';

/** What was bought. */
export type TransactionVariant = 'volumes' | 'coins' | 'subscription';
/** A refund that was turned down shows as a status of its own. */
export type ShownStatus = TransactionStatus | 'rejected';

/** Refunds asked for since the lists were read: they show at once, wherever the purchase stands. */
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

/** Where a refund is asked for: here, or where a text sends to. */
export type RefundWay = 'request' | { notice: string };

/** Nothing for what can't be refunded. */
export function refundWay(
	transaction: Transaction,
	variant: TransactionVariant,
	subscription: Partial<UserSubscription> = {},
	now = new Date()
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
 * A refund ends the subscription that runs now: whoever asks for a past month, or for a plan that
 * another one has followed, doesn't mean that.
 */
function isRunning(
	{ subPeriod, type, billingPeriod }: Transaction,
	{ plan, billingPeriod: period }: Partial<UserSubscription>,
	now: Date
): boolean {
	if (subPeriod && Date.parse(subPeriod.end) < now.getTime()) return false;
	return !plan || (plan.type === type && period === billingPeriod);
}

interface Parties {
	payer: { name?: string; email?: string };
	/** An address, or the name of somebody who keeps theirs to themselves; none once they are gone. */
	receiver?: string;
}

export function partiesOf({ payer, user, receiver, gift }: Transaction): Parties {
	const email = payer?.email || user?.email;
	return {
		payer: { name: payer?.username || user?.username, email },
		receiver: receiver || gift ? receiver?.email || receiver?.username : email
	};
}
