/*
 * Checks the picture and the tap target of notifications. One table holds a case for each kind,
 * with the data it needs and both expected results, and a single parameterized test runs them all.
 * A separate test covers results that change with the number of series, the state of the pass,
 * missing data or an unknown kind. The constants at the top are shared between input and
 * expectation, so a changed value stays consistent in both.
 */
import { expect, test } from 'vitest';
import type { NotificationData, NotificationKind } from '#lib/core/records.ts';
import { pictureOf, targetOf, type Viewer } from './kinds.ts';

/**
 * Has no `passIcon`, so the challenge case expects the default image.
 */
const viewer: Viewer = { username: 'io', profileImage: 'io.webp', passActive: true };
/**
 * The space and the "&" show that user names are encoded in profile addresses.
 */
const anna = { username: 'anna & co', profileImage: 'anna.webp' };
const one = { pathName: 'luna-storta', coverImage: 'luna.webp' };
const two = { pathName: 'il-faro', coverImage: 'faro.webp' };
const survey = { startDate: '2026-01-01', endDate: '2026-02-01', link: 'https://survey' };
/**
 * Shared by the reaction, mention and subthread cases, which add or override the fields that
 * choose between review page, thread popup and volume popup.
 */
const comment = {
	from: { profileImage: 'anna.webp' },
	entityType: 'Thread',
	pathName: 'luna-storta',
	discussionId: 'd',
	commentId: 'c',
	subthreadId: 's'
};

const subscription = {
	picture: { image: '/images/collections/subscription/sub_icon_background.webp' },
	target: { page: '/settings/subscriptions' }
};
/**
 * Expected for coin notifications, which keep the target of the subscription but replace its
 * picture.
 */
const coin = { image: '/images/icons/zadoze_rido.webp', whole: true };
const annasPicture = { image: 'anna.webp' };
/**
 * Expected where a kind defines no picture and its data names no user, so that the viewer's own
 * image is used.
 */
const me = { image: 'io.webp' };
const annasProfile = { page: '/profile/@anna%20%26%20co' };

/**
 * The `Record` type requires a case for each member of `NotificationKind`, so a new kind fails the
 * type check until it is added here.
 */
const cases: Record<
	NotificationKind,
	{ data?: NotificationData; picture: object; target: object | undefined }
> = {
	survey: {
		data: { ...survey, desc: '' },
		picture: { image: '/images/surveys/survey_title_icons.webp' },
		target: { survey: { ...survey, reward: undefined, fromFab: false } }
	},
	friend_request: { data: { user: anna }, picture: annasPicture, target: annasProfile },
	friend_accepted: { data: { user: anna }, picture: annasPicture, target: annasProfile },
	gift_thanks: { data: { user: anna }, picture: annasPicture, target: annasProfile },
	friend_recommendation: {
		data: { user: anna, series: one },
		picture: { covers: ['luna.webp'] },
		target: { serie: 'luna-storta' }
	},
	buy_sub: subscription,
	sub_expiring_7: subscription,
	sub_expiring_1: subscription,
	coin_renew: { ...subscription, picture: coin },
	coin_expiring: { ...subscription, picture: coin },
	gift_coin_received: {
		picture: { image: '/icon/notifications/gift_card_notification.svg' },
		target: undefined
	},
	gift_coupon_received: {
		picture: { image: '/images/svgs/coupon.svg' },
		target: { page: '/settings/purchases?tab=coupons' }
	},
	birthday_gift: {
		picture: { icon: 'cake' },
		target: { page: '/settings/purchases?tab=coupons' }
	},
	gift_received: {
		data: { user: anna, series: [one] },
		picture: { covers: ['luna.webp'] },
		target: { serie: 'luna-storta' }
	},
	gift_sent: { picture: me, target: { page: '/settings/purchases?tab=transactions' } },
	refund: { picture: me, target: { page: '/settings/purchases?tab=transactions' } },
	buy: {
		data: { series: [one, two] },
		picture: { covers: ['luna.webp', 'faro.webp'] },
		target: { page: '/library/purchases' }
	},
	buy_coin: { picture: coin, target: { page: '/settings/purchases?tab=coin' } },
	referral: {
		data: { payer: anna },
		picture: annasPicture,
		target: { page: '/settings/referral' }
	},
	review_moderated: {
		picture: { image: '/images/welcome/vorlan_logo.webp', whole: true },
		target: { page: '/profile/@io' }
	},
	ticket: { picture: me, target: { page: '/support/tickets' } },
	become_staffer: { picture: me, target: { page: '/settings/roles' } },
	discussion_answer: {
		data: { discussionInfo: { _id: 'd', title: 'luna-storta#board#x', thread: 't' } },
		picture: me,
		target: { page: '/serie/luna-storta/community?discussionId=d&threadId=t' }
	},
	reaction: {
		data: { ...comment, entityType: 'Review', reviewId: 'r' },
		picture: annasPicture,
		target: { page: '/serie/luna-storta?entityType=Review&reviewId=r' }
	},
	mention: {
		data: { ...comment, discussionKind: 'general' },
		picture: annasPicture,
		target: {
			replace: true,
			popup: {
				showPopupThreadFromNotification: true,
				popupThreadData: {
					discussion: { discussionId: 'd', discussionKind: 'general' },
					threadId: 'c',
					subthreadId: 's',
					pathName: 'board#general'
				}
			}
		}
	},
	subthread: {
		data: { ...comment, discussionKind: 'volume' },
		picture: annasPicture,
		target: {
			replace: true,
			popup: {
				showPopupDiscussion: true,
				popupCommentToVolumeData: {
					discussionId: 'd',
					discussionKind: 'volume',
					commentId: 'c',
					pathName: 'luna-storta',
					subthreadId: 's'
				}
			}
		}
	},
	digital_volume_release: {
		data: { digitalVolumes: [one, two] },
		picture: { covers: ['luna.webp', 'faro.webp'] },
		target: { page: '/calendar' }
	},
	paper_volume_release: {
		data: { paperVolumes: [one] },
		picture: { covers: ['luna.webp'] },
		target: { page: '/calendar?tab=paper' }
	},
	editor_release: {
		data: { series: one },
		picture: { image: 'luna.webp' },
		target: { page: '/calendar?tab=extra' }
	},
	topic_notification: {
		data: { event: { media: [one, two] } },
		picture: { covers: ['luna.webp'] },
		target: { page: '/calendar?tab=extra' }
	},
	achievement_unlocked: {
		picture: {
			image: '/images/seasonal-pass/icons/challenge_completed_notification.svg',
			done: true
		},
		target: { popup: { showPopupSeasonalPass: true } }
	}
};

/**
 * Takes any string as `kind` and casts it, so that tests can also pass kinds that the type doesn't
 * contain. Without `data`, the notification carries an empty object, as `pictureOf` and `targetOf`
 * read properties of it.
 */
const of = (kind: string, data: NotificationData = {}) => ({
	_id: kind,
	kind: kind as NotificationKind,
	read: false,
	title: '',
	text: '',
	createdAt: '',
	data
});

// The key of each entry is both the kind under test and the name shown in the report.
test.each(Object.entries(cases))(
	'picture and target of the notification %s',
	(kind, { data, picture, target }) => {
		const notification = of(kind, data);
		expect(pictureOf(notification, viewer)).toEqual(picture);
		// `toEqual` ignores properties that are undefined, so `reward: undefined` in the survey
		// case also matches a missing key. An empty `desc` must be left out, however, because an
		// empty string would count as a difference.
		expect(targetOf(notification, viewer)).toEqual(target);
	}
);

test('targets that depend on the number of series and on the season', () => {
	// The table has two series for "buy" and expects the library page; a single one leads directly
	// to the series.
	expect(targetOf(of('buy', { series: [one] }), viewer)).toEqual({ serie: 'luna-storta' });
	// No series at all is treated like several: there is nothing to open directly, so the library
	// page is the target.
	expect(targetOf(of('gift_received'), viewer)).toEqual({ page: '/library/serie' });
	expect(pictureOf(of('buy'), viewer)).toEqual(me);
	// Only `passActive` differs from the case in the table, which expects the popup.
	expect(targetOf(of('achievement_unlocked'), { ...viewer, passActive: false })).toEqual({
		toast: 'ctx.notifications.no_pass'
	});
	expect(targetOf(of('from_a_newer_service'), viewer)).toBeUndefined();
	// Without a title, an id and a thread no address can be built, so the result is undefined
	// instead of an incomplete link.
	expect(targetOf(of('discussion_answer', { discussionInfo: {} }), viewer)).toBeUndefined();
	// An unknown kind still gets a picture, and the image of the user in its data takes precedence
	// over the viewer's.
	expect(pictureOf(of('from_a_newer_service', { user: anna }), viewer)).toEqual(annasPicture);
});
