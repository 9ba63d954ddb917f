/**
 * Interprets the subscription's record. Without a subscription, the service returns an empty record or
 * none.
 */
import { currentTime } from '#lib/core/app-return.ts';
import type {
	PlanType,
	RenewalPeriod,
	SubscriptionStatus,
	UserSubscription
} from '#lib/core/records.ts';

type Own = Partial<UserSubscription>;

const isOver = ({ expires }: Own, now: number) =>
	expires !== undefined && now > Date.parse(expires);

/** Whether the user has ever subscribed. */
export const hasHistory = ({ expires, lastSub }: Own) => Boolean(expires || lastSub);

export function getSubscriptionStatus(own: Own, now = currentTime()): SubscriptionStatus {
	if (own.trial) return 'trial';
	if (own.autoRenewal) return 'subbed';
	// Records of expired trials have no `lastSub`.
	if ((own.lastSub || own.active === false) && isOver(own, now)) return 'expired';
	return hasHistory(own) ? 'subbed_with_cancellation' : 'not_subbed';
}

/** Whether choosing a plan changes the existing subscription, which keeps its payment method. */
export const changesPlan = (status: SubscriptionStatus) =>
	status === 'subbed' || status === 'subbed_with_cancellation';

/** Statuses that the settings display with different actions. */
export type SubscriptionCardStatus =
	| 'trial'
	| 'trial_with_renewal'
	| 'subbed'
	| 'subbed_with_changes'
	| 'subbed_with_cancellation'
	| 'expired';

export function getCardStatus(own: Own, now = currentTime()): SubscriptionCardStatus {
	if (own.trial) return own.autoRenewal ? 'trial_with_renewal' : 'trial';
	if (own.autoRenewal) return 'subbed';
	if (isOver(own, now)) return 'expired';
	return own.changes?.plan ? 'subbed_with_changes' : 'subbed_with_cancellation';
}

/**
 * Whether the subscription continues after the paid period, with the same or another plan, and can
 * therefore be cancelled.
 */
export const goesOn = ({ autoRenewal, changes }: Own) => Boolean(autoRenewal || changes?.plan);

export const isCurrentPlan = (own: Own, type: PlanType, period: RenewalPeriod) =>
	own.active === true && own.billingPeriod === period && own.plan?.type === type;
