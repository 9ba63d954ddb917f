import { expect, test } from 'vitest';
import type { UserSubscription } from '#lib/core/records.ts';
import { getCardStatus, getSubscriptionStatus } from './status.ts';

const NOW = Date.parse('2026-03-10T12:00:00Z');
const past = '2026-03-10T11:59:59.999Z';
const now = '2026-03-10T12:00:00Z';
const plan = { type: 'basic', renewalPeriod: 'month' } as const;

const records: [
	name: string,
	record: Partial<UserSubscription>,
	status: string,
	inSettings?: string
][] = [
	['never subscribed', {}, 'not_subbed'],
	['in a trial', { trial: true, expires: past }, 'trial', 'trial'],
	[
		'in a trial with auto-renewal',
		{ trial: true, autoRenewal: true },
		'trial',
		'trial_with_renewal'
	],
	['subscribed', { autoRenewal: true, changes: { plan }, expires: past }, 'subbed', 'subbed'],
	['expired', { lastSub: past, expires: past }, 'expired', 'expired'],
	['expired trial', { active: false, expires: past }, 'expired', 'expired'],
	[
		'expired, without the date of the last subscription',
		{ expires: past },
		'subbed_with_cancellation',
		'expired'
	],
	[
		'cancelled, at the moment of expiry',
		{ lastSub: past, expires: now },
		'subbed_with_cancellation',
		'subbed_with_cancellation'
	],
	[
		'with a scheduled plan change',
		{ expires: now, changes: { plan } },
		'subbed_with_cancellation',
		'subbed_with_changes'
	]
];

test.each(records)('subscription status: %s', (_, record, status, inSettings) => {
	expect(getSubscriptionStatus(record, NOW)).toBe(status);
	if (inSettings) expect(getCardStatus(record, NOW)).toBe(inSettings);
});
