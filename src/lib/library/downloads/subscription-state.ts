import type { UserSubscription } from '#lib/core/records.ts';

export type DownloadSubscriptionState = 'never_subbed' | 'expired' | 'subbed';

/** The service sends an empty record for users who have never subscribed. */
export function subscriptionState(
	subscribed: boolean,
	own: Partial<UserSubscription>
): DownloadSubscriptionState {
	if (subscribed) return 'subbed';
	return own.expires || own.lastSub ? 'expired' : 'never_subbed';
}
