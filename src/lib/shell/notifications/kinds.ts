/** Image and link target of each kind of notification. */
import { path } from '#lib/core/api/request.ts';
import { GENERAL_BOARD } from '#lib/core/config.ts';
import type {
	Notification,
	NotificationData,
	NotificationKind,
	PageState,
	Survey
} from '#lib/core/records.ts';
import { routes } from '#lib/core/routes.ts';
import type { IconName } from '#lib/kit/media/icons.ts';

/** Data of the signed-in user and the current season. */
export interface Viewer {
	username?: string;
	profileImage?: string;
	/**
	 * If missing or empty, achievements display the `CHALLENGE` image.
	 */
	passIcon?: string;
	passActive: boolean;
}

/**
 * The variants have no common tag, so code has to tell them apart by their keys. `image` may be
 * undefined in the plain variant, for example if a user has no picture.
 */
export type NotificationPicture =
	| { covers: string[] }
	| { icon: IconName }
	| { image?: string }
	/** `whole` images aren't cropped to a circle. */
	| { image: string; whole: true }
	/** `done` adds a check mark for achievements. */
	| { image: string; done: true };

/**
 * Each variant has a key of its own, by which `follow` in open-notification.ts recognizes it. A
 * new variant needs a branch there, too, because the last branch assumes a popup.
 */
export type Target =
	| { page: string }
	| { serie: string }
	/** `replace` replaces the history entry of the notifications, so that Back doesn't return to them. */
	| { popup: PageState; replace?: boolean }
	| { survey: Partial<Survey> }
	/** Translation key of the message. */
	| { toast: string };

interface Kind {
	/**
	 * Without a picture, `pictureOf` uses the image of the user in the data, then the viewer's.
	 */
	picture?: (data: NotificationData, viewer: Viewer) => NotificationPicture;
	/** Without a target, a tap only marks the notification as read. */
	target?: (data: NotificationData, viewer: Viewer) => Target | undefined;
}

const COIN = { image: '/images/icons/zadoze_rido.webp', whole: true } as const;
const SUBSCRIPTION = { image: '/images/collections/subscription/sub_icon_background.webp' };
const CHALLENGE = '/images/seasonal-pass/icons/challenge_completed_notification.svg';

/**
 * Lets callers treat a missing value, a single object and an array alike: undefined gives [],
 * `one` gives [one], and `flat` unwraps [[one, two]] to [one, two].
 */
const listOf = <T>(value: T | T[] | undefined) =>
	value === undefined ? [] : ([value].flat() as T[]);
const coversOf = (things?: { coverImage: string } | { coverImage: string }[]) => ({
	covers: listOf(things).map(({ coverImage }) => coverImage)
});

/**
 * The address is computed once when the module loads, so it suits only pages that don't depend on
 * the notification or the viewer.
 */
const page = (address: string) => () => ({ page: address });
/**
 * A missing or empty name gives no target instead of a link to a profile without a name.
 */
const profileOf = (username?: string) =>
	username ? { page: routes.profile(username) } : undefined;

/**
 * Links to the series if the notification is about a single one, otherwise to the page with all of them.
 */
const serieOr =
	(address: string) =>
	({ series }: NotificationData): Target => {
		const [serie, ...others] = listOf(series);
		// [one] leaves `others` empty and opens the series. [one, two] opens the page, and so does
		// an empty list, where `serie` is undefined.
		return serie && others.length === 0 ? { serie: serie.pathName } : { page: address };
	};

/**
 * Leaves out the picture on purpose of the fallback in `pictureOf`, which starts with the same
 * user's image.
 */
const fromUser: Kind = {
	target: ({ user }) => profileOf(user?.username)
};

/**
 * Shared by the subscription and coin kinds below; the coin kinds spread it and override only the
 * picture.
 */
const subscription: Kind = {
	picture: () => SUBSCRIPTION,
	target: page(routes.settingsPage('subscriptions'))
};

/** Replies and reactions to the user's contributions. */
const conversation: Kind = {
	// As this kind defines a picture, the fallback to the viewer's image doesn't apply, even if
	// the sender has none.
	picture: ({ from }) => ({ image: from?.profileImage }),
	// The order of the checks matters: reviews are handled first, as they need no discussion id
	// and would otherwise be taken for comments on the series. The defaults turn missing ids into
	// empty strings, which the check of `discussionId` treats as absent.
	target: ({ entityType, reviewId = '', discussionKind, discussionId = '', ...data }) => {
		const { pathName = '', commentId = '', subthreadId } = data;
		if (entityType === 'Review') {
			return { page: path`/serie/${pathName}?entityType=${entityType}&reviewId=${reviewId}` };
		}
		// Comments on a series as a whole belong to no discussion.
		if (!discussionId) return { page: routes.serieCommunity(pathName, { commentId }) };
		// Only "volume" opens the popup for volume comments; other values, including undefined,
		// open the thread popup. There the comment's id is passed as `threadId`: a comment "c"
		// with subthread "s" becomes thread "c" and subthread "s".
		const popup: PageState =
			discussionKind === 'volume'
				? {
						showPopupDiscussion: true,
						popupCommentToVolumeData: {
							discussionId,
							discussionKind,
							commentId,
							pathName,
							subthreadId
						}
					}
				: {
						showPopupThreadFromNotification: true,
						popupThreadData: {
							discussion: { discussionId, discussionKind },
							threadId: commentId,
							subthreadId,
							pathName: discussionKind === 'general' ? GENERAL_BOARD : pathName
						}
					};
		return { popup, replace: true };
	}
};

/**
 * The type guarantees an entry for each known kind, but the service may send others, so lookups
 * still have to expect undefined.
 */
const KINDS: Record<NotificationKind, Kind> = {
	survey: {
		picture: () => ({ image: '/images/surveys/survey_title_icons.webp' }),
		// Spreading an empty or undefined `desc` adds nothing, so the key exists only if there is
		// a text.
		target: ({ startDate, endDate, link, reward, desc }) => ({
			survey: { startDate, endDate, link, reward, fromFab: false, ...(desc && { desc }) }
		})
	},

	friend_request: { ...fromUser, picture: ({ user }) => ({ image: user?.profileImage }) },
	friend_accepted: fromUser,
	gift_thanks: fromUser,
	friend_recommendation: {
		picture: ({ series }) => coversOf(series),
		// Opens the first series even if there are several, unlike `serieOr`. An empty list gives
		// undefined and thus no target.
		target: ({ series }) => listOf(series).map(({ pathName }) => ({ serie: pathName }))[0]
	},

	buy_sub: subscription,
	sub_expiring_7: subscription,
	sub_expiring_1: subscription,
	coin_renew: { ...subscription, picture: () => COIN },
	coin_expiring: { ...subscription, picture: () => COIN },

	gift_coin_received: {
		picture: () => ({ image: '/icon/notifications/gift_card_notification.svg' })
	},
	gift_coupon_received: {
		picture: () => ({ image: '/images/svgs/coupon.svg' }),
		target: page(routes.settingsPage('purchases', { tab: 'coupons' }))
	},
	birthday_gift: {
		picture: () => ({ icon: 'cake' }),
		target: page(routes.settingsPage('purchases', { tab: 'coupons' }))
	},
	gift_received: {
		picture: ({ series }) => coversOf(series),
		target: serieOr(routes.libraryPage('serie'))
	},
	gift_sent: { target: page(routes.settingsPage('purchases', { tab: 'transactions' })) },
	refund: { target: page(routes.settingsPage('purchases', { tab: 'transactions' })) },
	buy: {
		// Covers are used whenever `series` is present, and the viewer's image only if it is
		// missing.
		picture: ({ series }, { profileImage }) =>
			series ? coversOf(series) : { image: profileImage },
		target: serieOr(routes.libraryPage('purchases'))
	},
	buy_coin: {
		picture: ({ series }) => (series ? coversOf(series) : COIN),
		target: page(routes.settingsPage('purchases', { tab: 'coin' }))
	},
	referral: {
		picture: ({ payer }) => ({ image: payer?.profileImage }),
		target: page(routes.settingsPage('referral'))
	},

	review_moderated: {
		picture: () => ({ image: '/images/welcome/vorlan_logo.webp', whole: true }),
		// The profile is the viewer's own, so the notification's data isn't needed.
		target: (_, { username }) => profileOf(username)
	},
	ticket: { target: page(routes.supportPage('tickets')) },
	become_staffer: { target: page(routes.settingsPage('roles')) },

	discussion_answer: {
		target: ({ discussionInfo }) => {
			const { _id, title = '', thread } = discussionInfo ?? {};
			// The path name is the part before the first "#": "luna-storta#board#x" gives
			// "luna-storta". A missing title gives an empty string, which the next check rejects.
			const [pathName] = title.split('#');
			if (!pathName || !_id || !thread) return undefined;
			return { page: path`/serie/${pathName}/community?discussionId=${_id}&threadId=${thread}` };
		}
	},
	reaction: conversation,
	mention: conversation,
	subthread: conversation,

	digital_volume_release: {
		picture: ({ digitalVolumes }) => coversOf(digitalVolumes),
		target: page(routes.calendar())
	},
	paper_volume_release: {
		picture: ({ paperVolumes }) => coversOf(paperVolumes),
		target: page(routes.calendar({ tab: 'paper' }))
	},
	editor_release: {
		// One plain image instead of a list of covers; it is undefined if there are no series.
		picture: ({ series }) => ({ image: coversOf(series).covers[0] }),
		target: page(routes.calendar({ tab: 'extra' }))
	},
	topic_notification: {
		// Limits the picture to the first cover, even if the event has several media. A missing
		// event or list gives no covers.
		picture: ({ event }) => coversOf(event?.media?.slice(0, 1)),
		target: page(routes.calendar({ tab: 'extra' }))
	},

	achievement_unlocked: {
		picture: (_, { passIcon }) => ({ image: passIcon || CHALLENGE, done: true }),
		// The popup needs an active season; otherwise a tap only shows a message.
		target: (_, { passActive }) =>
			passActive
				? { popup: { showPopupSeasonalPass: true } }
				: { toast: 'ctx.notifications.no_pass' }
	}
};

export function pictureOf({ kind, data }: Notification, viewer: Viewer): NotificationPicture {
	// `||` also skips empty strings, so a user without an image falls through to the viewer's.
	const picture = KINDS[kind]?.picture;
	return picture
		? picture(data, viewer)
		: { image: data.user?.profileImage || viewer.profileImage };
}

/** Kinds that this version of the app doesn't know have no target. */
export function targetOf({ kind, data }: Notification, viewer: Viewer): Target | undefined {
	// The second `?.` covers known kinds without a target, such as "gift_coin_received".
	return KINDS[kind]?.target?.(data, viewer);
}
