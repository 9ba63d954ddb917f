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
	['in trial', { trial: true, expires: past }, 'trial', 'trial'],
	['in a trial that renews', { trial: true, autoRenewal: true }, 'trial', 'trial_with_renewal'],
	['subscribed', { autoRenewal: true, changes: { plan }, expires: past }, 'subbed', 'subbed'],
	['over', { lastSub: past, expires: past }, 'expired', 'expired'],
	['a trial that is over', { active: false, expires: past }, 'expired', 'expired'],
	['over, without a last one', { expires: past }, 'subbed_with_cancellation', 'expired'],
	[
		'cancelled, on its last moment',
		{ lastSub: past, expires: now },
		'subbed_with_cancellation',
		'subbed_with_cancellation'
	],
	[
		'about to change',
		{ expires: now, changes: { plan } },
		'subbed_with_cancellation',
		'subbed_with_changes'
	]
];

test.each(records)('%s', (_, record, status, inSettings) => {
	expect(getSubscriptionStatus(record, NOW)).toBe(status);
	if (inSettings) expect(getCardStatus(record, NOW)).toBe(inSettings);
});
