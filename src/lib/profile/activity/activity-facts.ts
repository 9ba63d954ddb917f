import { get } from 'svelte/store';
import { serieName } from '#lib/core/names.ts';
import type { Activity } from '#lib/core/records.ts';

/** What an entry opens. */
export type ActivityTarget =
	'serie' | 'review' | 'comment' | 'friend' | 'transaction' | 'gift' | undefined;

interface Kind {
	icon: string;
	opens?: ActivityTarget;
}

/** What others may see. */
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
const HIDDEN_DESCRIPTIONS = ['leaveMember', 'banMember'];

export const isPublic = ({ action, content }: Activity) =>
	action in KINDS && !HIDDEN_DESCRIPTIONS.includes(content.description ?? '');

const isReceived = ({ content }: Activity) => content.description === 'giftReceived';

export const iconOf = (activity: Activity) =>
	isReceived(activity) ? 'redeem' : KINDS[activity.action]!.icon;

/** What a tap on the entry opens, in the user's own history or in that of others. */
export function targetOf(activity: Activity, isOwn: boolean): ActivityTarget {
	const wanted = wantedTarget(activity, isOwn);
	const { series, entityId, transaction } = activity.content;
	const serie = series?.[0]?.pathName;
	const isThere = {
		serie,
		review: serie && entityId?._id,
		comment: serie && entityId?._id,
		friend: entityId?.username,
		transaction: transaction?._id,
		gift: serie && transaction
	};
	return wanted && isThere[wanted] ? wanted : undefined;
}

function wantedTarget(activity: Activity, isOwn: boolean): ActivityTarget {
	const { action } = activity;
	if (action === 'purchase') return isOwn ? 'transaction' : 'serie';
	if (action !== 'gift') return KINDS[action]!.opens;
	if (isReceived(activity)) return isOwn ? 'gift' : 'serie';
	return isOwn ? 'transaction' : 'serie';
}

/** Purchases and gifts say more by their description. */
const DEALS = ['purchase', 'giftSent', 'giftReceived'];

/** The key and the parameters of what the entry says. */
export function wordsOf({ action, content }: Activity, loggedUser: boolean) {
	const { series = [], entityId, transaction, format, description } = content;
	const parameters = {
		loggedUser,
		title: series.map(get(serieName)).join(', ') || get(serieName)(),
		username: entityId?.username || 'amico',
		nVolumes: transaction?.volumesNumber || "un po' di",
		format
	};
	const text = DEALS.find((name) => name === description) ?? action;
	return [`ctx.activities.${text}`, parameters] as const;
}

/** The pictures beside the words, at most three; none for what has none. */
export function picturesOf({ action, user, content }: Activity): (string | undefined)[] {
	const { series = [], entityId } = content;
	if (action === 'friend') return [user?.profileImage, entityId?.profileImage];
	const covers = series.slice(0, 3).flatMap(({ coverImage }) => coverImage || []);
	if (covers.length > 0) return covers;
	return entityId?.profileImage ? [entityId.profileImage] : [];
}
