import { expect, test } from 'vitest';
import type { PlanType, Transaction, UserSubscription } from '#lib/core/records.ts';
import {
	markRefundRequested,
	partiesOf,
	refundWay,
	statusOf,
	type RefundWay,
	type TransactionVariant
} from './transaction-facts.ts';

const paid: Transaction = {
	_id: 'a',
	date: '2026-03-05T10:00:00Z',
	status: 'paid',
	gateway: 'stripe',
	gift: false,
	total: 4.99
};
const now = Date.parse('2026-03-20T12:00:00Z');
const rejected: Partial<Transaction> = { refunded: { status: 'rejected' } };
const march: Partial<Transaction> = {
	type: 'basic',
	billingPeriod: 'month',
	subPeriod: { start: '2026-03-05T10:00:00Z', end: '2026-04-05T10:00:00Z' }
};
const february: Partial<Transaction> = {
	subPeriod: { start: '2026-02-05T10:00:00Z', end: '2026-03-05T10:00:00Z' }
};
const google: Partial<UserSubscription> = { gateway: 'google' };
const subscribed = (type: PlanType): Partial<UserSubscription> => ({
	billingPeriod: 'month',
	plan: { _id: type, type, renewalPeriod: 'month', price: 4.99 }
});

test.each<[Partial<Transaction>, TransactionVariant, RefundWay?, Partial<UserSubscription>?]>([
	[{}, 'volumes', 'request'],
	[{ gateway: 'coin' }, 'volumes', 'request'],
	[{ gift: true }, 'volumes'],
	[{ status: 'not_paid' }, 'volumes'],
	[{ status: 'to_be_refunded' }, 'volumes'],
	[rejected, 'volumes'],
	[{ gateway: 'paypal' }, 'coins', 'request'],
	[{ gateway: 'apple' }, 'coins', { notice: 'ctx.transactions.refund.coin.apple' }],
	[march, 'subscription', 'request'],
	[march, 'subscription', 'request', subscribed('basic')],
	[march, 'subscription', undefined, subscribed('collectionist')],
	[march, 'subscription', { notice: 'ctx.transactions.refund.google' }, google],
	[february, 'subscription']
])('refund of %j, as %s: %j', (fields, variant, way, subscription) => {
	expect(refundWay({ ...paid, ...fields }, variant, subscription, now)).toEqual(way);
});

test('shows a requested refund until the service returns its result', () => {
	markRefundRequested(paid);
	expect(statusOf(paid)).toBe('to_be_refunded');
	expect(refundWay(paid, 'volumes')).toBeUndefined();
	expect(statusOf({ ...paid, status: 'refunded' })).toBe('refunded');
	expect(statusOf({ ...paid, ...rejected })).toBe('rejected');
});

const io = { username: 'io', email: 'io@example.com' };

test.each<[string, Partial<Transaction>, ReturnType<typeof partiesOf>]>([
	[
		'a purchase for the user',
		{ payer: io },
		{ payer: { name: 'io', email: io.email }, receiver: io.email }
	],
	[
		'an older record without a payer',
		{ user: io },
		{ payer: { name: 'io', email: io.email }, receiver: io.email }
	],
	[
		'a gift to a friend whose email address is hidden',
		{ payer: io, user: io, receiver: { username: 'marta' } },
		{ payer: { name: 'io', email: io.email }, receiver: 'marta' }
	]
])('payer and recipient: %s', (_, fields, parties) => {
	expect(partiesOf({ ...paid, ...fields })).toEqual(parties);
});
