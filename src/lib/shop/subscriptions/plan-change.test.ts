import { expect, test } from 'vitest';
import type { SubscriptionChange, SubscriptionPlan } from '#lib/core/records.ts';
import { getPlanChangeKind, hasTakenPlace } from './plan-change.ts';

const plan = (
	type: SubscriptionPlan['type'],
	renewalPeriod: SubscriptionPlan['renewalPeriod']
) => ({
	_id: `${type} ${renewalPeriod}`,
	type,
	renewalPeriod,
	price: 1,
	promo: []
});
const reader = plan('basic', 'month');
const readerYear = plan('basic', 'year');
const collector = plan('collectionist', 'month');
const collectorYear = plan('collectionist', 'year');

const none = undefined;
const kinds = { now: 'instant_change_plan_type', later: 'change_plan_type' };
const { now, later } = kinds;
const period = 'change_plan_period';

test.each([
	[reader, [none, period, now, now]],
	[readerYear, [period, none, later, now]],
	[collector, [later, later, none, period]],
	[collectorYear, [later, later, period, none]]
])('kinds of changes from $_id', (from, expected) => {
	const all = [reader, readerYear, collector, collectorYear];
	expect(all.map((to) => getPlanChangeKind({ from, to }))).toEqual(expected);
});

test.each<[SubscriptionChange, string | undefined]>([
	[{ from: 'not_subbed', to: 'same_plan' }, 'new_plan'],
	[{ from: 'subbed_with_expiration', to: 'same_plan' }, 'same_plan'],
	[{}, none]
])('kind of the change %o: %s', (change, kind) => expect(getPlanChangeKind(change)).toBe(kind));

const subscribed = { active: true, autoRenewal: true, plan: reader };

test.each<[string, SubscriptionChange['to'], Parameters<typeof hasTakenPlace>[1], boolean]>([
	['a paid first plan', reader, subscribed, true],
	['an unpaid first plan', reader, none, false],
	['an expired plan', reader, { ...subscribed, active: false }, false],
	['an unpaid trial', reader, { active: true, trial: true, plan: reader }, false],
	['a paid upgrade', collector, { ...subscribed, plan: collector }, true],
	['an unpaid upgrade', collector, subscribed, false],
	['a scheduled plan', readerYear, { ...subscribed, changes: { plan: readerYear } }, true],
	['a plan that wasn’t scheduled', readerYear, { ...subscribed, changes: {} }, false],
	[
		'a different scheduled plan',
		readerYear,
		{ ...subscribed, changes: { plan: collector } },
		false
	],
	['a renewal', 'same_plan', subscribed, true],
	['a failed renewal', 'same_plan', { ...subscribed, autoRenewal: false }, false],
	['no change', none, subscribed, false]
])('checks whether a plan change has succeeded: %s', (_, to, record, result) => {
	expect(hasTakenPlace({ to }, record)).toBe(result);
});
