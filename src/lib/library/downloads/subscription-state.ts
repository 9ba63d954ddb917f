import type { UserSubscription } from '#lib/core/records.ts';

export type DownloadSubscriptionState = 'never_subbed' | 'expired' | 'subbed';

/** Whoever never subscribed has an empty record, or none. */
export function subscriptionState(own: Partial<UserSubscription> = {}): DownloadSubscriptionState {
	if (own.active) return 'subbed';
	return own.expires || own.lastSub ? 'expired' : 'never_subbed';
}
