import type { SubscriptionChange, UserSubscription } from '#lib/core/records.ts';

export type PlanChangeKind =
	| 'new_plan'
	| 'same_plan'
	/** Takes effect immediately. */
	| 'instant_change_plan_type'
	/** Takes effect at the end of the paid period. */
	| 'change_plan_type'
	| 'change_plan_period';

const detailsOf = <Plan extends object>(plan?: Plan | string) =>
	typeof plan === 'object' ? plan : undefined;

export function getPlanChangeKind({ from, to }: SubscriptionChange): PlanChangeKind | undefined {
	if (from === 'not_subbed') return 'new_plan';
	if (to === 'same_plan') return 'same_plan';
	const [old, chosen] = [detailsOf(from), detailsOf(to)];
	if (old?.type !== chosen?.type) {
		// A paid year must end before a monthly plan can start.
		const waits = old?.renewalPeriod === 'year' && chosen?.renewalPeriod === 'month';
		return chosen?.type === 'basic' || waits ? 'change_plan_type' : 'instant_change_plan_type';
	}
	return old?.renewalPeriod === chosen?.renewalPeriod ? undefined : 'change_plan_period';
}

/**
 * Whether the service has applied the ordered change to the subscription. The payment page doesn't tell
 * whether the user has paid or only closed it.
 */
export function hasTakenPlace(
	{ to }: SubscriptionChange,
	own?: Partial<UserSubscription>
): boolean {
	if (!to || !own?.active) return false;
	if (to === 'same_plan') return own.autoRenewal === true;
	const isTrialOnly = own.trial && !own.autoRenewal;
	const plans = [own.plan, own.changes?.plan];
	return (
		!isTrialOnly &&
		plans.some((plan) => plan?.type === to.type && plan.renewalPeriod === to.renewalPeriod)
	);
}
