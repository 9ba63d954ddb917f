/** What a subscription's record means. The service sends an empty one, or none, where there is none. */
import type {
	PlanType,
	RenewalPeriod,
	SubscriptionStatus,
	UserSubscription
} from '#lib/core/records.ts';

type Own = Partial<UserSubscription>;

const isOver = ({ expires }: Own, now: number) =>
	expires !== undefined && now > Date.parse(expires);

/** Nobody knows a date of theirs: they have never subscribed. */
export const hasHistory = ({ expires, lastSub }: Own) => Boolean(expires || lastSub);

export function getSubscriptionStatus(own: Own, now = Date.now()): SubscriptionStatus {
	if (own.trial) return 'trial';
	if (own.autoRenewal) return 'subbed';
	// A trial that has ended leaves no `lastSub`.
	if ((own.lastSub || own.active === false) && isOver(own, now)) return 'expired';
	return hasHistory(own) ? 'subbed_with_cancellation' : 'not_subbed';
}

/** Who has a running subscription changes that one, and pays as before. */
export const changesPlan = (status: SubscriptionStatus) =>
	status === 'subbed' || status === 'subbed_with_cancellation';

/** What the settings tell apart, each with an action of its own. */
export type SubscriptionCardStatus =
	| 'trial'
	| 'trial_with_renewal'
	| 'subbed'
	| 'subbed_with_changes'
	| 'subbed_with_cancellation'
	| 'expired';

export function getCardStatus(own: Own, now = Date.now()): SubscriptionCardStatus {
	if (own.trial) return own.autoRenewal ? 'trial_with_renewal' : 'trial';
	if (own.autoRenewal) return 'subbed';
	if (isOver(own, now)) return 'expired';
	return own.changes?.plan ? 'subbed_with_changes' : 'subbed_with_cancellation';
}

/** Something follows the paid period, the same plan or another one: that can be cancelled. */
export const goesOn = ({ autoRenewal, changes }: Own) => Boolean(autoRenewal || changes?.plan);

export const isCurrentPlan = (own: Own, type: PlanType, period: RenewalPeriod) =>
	own.active === true && own.billingPeriod === period && own.plan?.type === type;
