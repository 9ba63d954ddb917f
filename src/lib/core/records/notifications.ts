/*
 * Models the notifications of a user and the toasts displayed over the page. A notification's
 * `kind` names the event, and `data` carries the details. The two aren't tied together by a
 * discriminated union, so checking `kind` doesn't narrow `data`, and its optional fields still
 * need their own checks. The fields of a survey lie directly in `data`, not in a nested object.
 */
import type { Survey } from './season-pass.ts';

export type NotificationKind =
	| 'survey'
	| 'friend_request'
	| 'friend_accepted'
	| 'friend_recommendation'
	| 'gift_thanks'
	| 'gift_sent'
	| 'gift_received'
	| 'gift_coin_received'
	| 'gift_coupon_received'
	| 'birthday_gift'
	| 'buy'
	| 'buy_coin'
	| 'buy_sub'
	| 'sub_expiring_7'
	| 'sub_expiring_1'
	| 'coin_renew'
	| 'coin_expiring'
	| 'referral'
	| 'refund'
	| 'review_moderated'
	| 'ticket'
	| 'become_staffer'
	| 'discussion_answer'
	| 'reaction'
	| 'mention'
	| 'subthread'
	| 'digital_volume_release'
	| 'paper_volume_release'
	| 'editor_release'
	| 'topic_notification'
	| 'achievement_unlocked';

/** Must be imported explicitly, because the browser has a global `Notification` type. */
export interface Notification {
	_id: string;
	kind: NotificationKind;
	read: boolean;
	title: string;
	text: string;
	createdAt: string;
	/**
	 * Required, but `{}` satisfies the type because every field in it is optional.
	 */
	data: NotificationData;
}

interface Picture {
	coverImage: string;
}

type NotifiedSerie = Picture & { pathName: string };

/** The fields depend on the notification's kind. */
export interface NotificationData extends Partial<Survey> {
	user?: { username: string; profileImage?: string };
	from?: { profileImage?: string };
	payer?: { profileImage?: string };
	/**
	 * One series or a list of them: test with `Array.isArray` before reading `pathName` or
	 * `coverImage`.
	 */
	series?: NotifiedSerie | NotifiedSerie[];
	transaction?: { _id: string };
	digitalVolumes?: Picture[];
	paperVolumes?: Picture[];
	event?: { media?: Picture[] };
	discussionInfo?: { _id?: string; title?: string; thread?: string };
	entityType?: string;
	pathName?: string;
	reviewId?: string;
	discussionKind?: string;
	discussionId?: string;
	commentId?: string;
	subthreadId?: string;
}

/** Message that is displayed briefly over the page. */
export interface Toast {
	/** Toasts without a message aren't displayed. */
	message: string;
	description?: string;
	type?: 'default' | 'achievement_unlocked' | 'reward_claimed' | 'reward_claiming_error';
	/**
	 * A named length, not a number of milliseconds.
	 */
	duration?: 'short' | 'medium' | 'long';
}
