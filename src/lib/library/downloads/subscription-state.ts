import type { UserSubscription } from '#lib/core/records.ts';

export type DownloadSubscriptionState = 'never_subbed' | 'expired' | 'subbed';

/** Distinguishes expired subscriptions from users who have never subscribed, whose record is empty. */
export function subscriptionState(
	subscribed: boolean,
	own: Partial<UserSubscription>
): DownloadSubscriptionState {
	if (subscribed) return 'subbed';
	return own.expires || own.lastSub ? 'expired' : 'never_subbed';
}
