/*
 * Derives what a card for a public activity needs: whether others may see it, its icon, what it
 * opens, its text and its pictures. `KINDS` is the common table: `isPublic` tests whether an
 * action is in it, while `iconOf` and `targetOf` take that for granted, so activities have to pass
 * `isPublic` first. A target is chosen by kind and then dropped if the content lacks the records
 * needed to open it.
 */
import { get } from 'svelte/store';
import { serieName } from '#lib/core/names.ts';
import type { Activity } from '#lib/core/records.ts';
import type { IconName } from '#lib/kit/media/icons.ts';

export type ActivityTarget =
	'serie' | 'review' | 'comment' | 'friend' | 'transaction' | 'gift' | undefined;

interface Kind {
	icon: IconName;
	/**
	 * Left out if nothing opens, or if the target depends on the owner and description, as for
	 * purchases and gifts.
	 */
	opens?: ActivityTarget;
}

/** Activities that other users may see, by action. */
const KINDS: Record<string, Kind> = {
	add: { icon: 'library_add', opens: 'serie' },
	drop: { icon: 'cancel', opens: 'serie' },
	review: { icon: 'rate_review', opens: 'review' },
	group: { icon: 'groups' },
	comment: { icon: 'rate_review', opens: 'comment' },
	friend: { icon: 'handshake', opens: 'friend' },
	completed: { icon: 'done', opens: 'serie' },
	discussion: { icon: 'rate_review' },
	purchase: { icon: 'shopping_bag' },
	gift: { icon: 'redeem' }
};
/**
 * These descriptions hide an activity even if its action is in `KINDS`, for example a group that
 * the user has left.
 */
const HIDDEN_DESCRIPTIONS = ['leaveMember', 'banMember'];

export const isPublic = ({ action, content }: Activity) =>
	action in KINDS && !HIDDEN_DESCRIPTIONS.includes(content.description ?? '');

const isReceived = ({ content }: Activity) => content.description === 'giftReceived';

export const iconOf = (activity: Activity) =>
	isReceived(activity) ? 'redeem' : KINDS[activity.action]!.icon;

/** Returns what a tap on the activity opens. `isOwn` means that it belongs to the signed-in user. */
export function targetOf(activity: Activity, isOwn: boolean): ActivityTarget {
	const target = targetByKind(activity, isOwn);
	const { series, entityId, transaction } = activity.content;
	const serie = series?.[0]?.pathName;
	// Each field is truthy only if its target can be opened. Reviews, comments and gifts need the
	// series as well as their own record, because they are displayed together with it.
	const available = {
		serie,
		review: serie && entityId?._id,
		comment: serie && entityId?._id,
		friend: entityId?.username,
		transaction: transaction?._id,
		gift: serie && transaction
	};
	// There is no second choice: the user's own purchase without a transaction opens nothing, even
	// if its series is known.
	return target && available[target] ? target : undefined;
}

function targetByKind(activity: Activity, isOwn: boolean): ActivityTarget {
	const { action } = activity;
	if (action === 'purchase') return isOwn ? 'transaction' : 'serie';
	// Purchases and gifts must be handled separately, since their entries in `KINDS` have no
	// `opens`.
	if (action !== 'gift') return KINDS[action]!.opens;
	if (isReceived(activity)) return isOwn ? 'gift' : 'serie';
	return isOwn ? 'transaction' : 'serie';
}

/** Purchases and gifts have a separate text for each `description`. */
const SEPARATE_TEXTS = ['purchase', 'giftSent', 'giftReceived'];

/** Returns the translation key and the parameters of the activity's text. */
export function activityText({ action, content }: Activity, loggedUser: boolean) {
	const { series = [], entityId, transaction, format, description } = content;
	// The fallbacks use `||`, so an empty name and a volume number of 0 are replaced too. Without
	// series the joined title is empty, and `serieName` is called without a series to get a
	// placeholder.
	const parameters = {
		loggedUser,
		title: series.map(get(serieName)).join(', ') || get(serieName)(),
		username: entityId?.username || 'amico',
		nVolumes: transaction?.volumesNumber || "un po' di",
		format
	};
	// A sent gift gives "ctx.activities.giftSent"; a gift without a description gives
	// "ctx.activities.gift".
	const text = SEPARATE_TEXTS.find((name) => name === description) ?? action;
	return [`ctx.activities.${text}`, parameters] as const;
}

/** Returns up to three pictures for the activity's card, possibly none. */
export function picturesOf({ action, user, content }: Activity): (string | undefined)[] {
	const { series = [], entityId } = content;
	// Both places are kept even if a picture is missing, so the first always belongs to the user
	// and the second to the friend.
	if (action === 'friend') return [user?.profileImage, entityId?.profileImage];
	// The first three series are taken before missing covers are dropped, so a fourth series never
	// fills a gap.
	const covers = series.slice(0, 3).flatMap(({ coverImage }) => coverImage || []);
	if (covers.length > 0) return covers;
	return entityId?.profileImage ? [entityId.profileImage] : [];
}
