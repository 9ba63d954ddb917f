import type { Serie } from './catalogue.ts';
import type { Character, Review } from './community.ts';
import type { UserSummary } from './summaries.ts';

export interface User extends UserSummary {
	email: string;
	coverImage?: string;
	bio?: string;
	birthday?: string;
	location?: string;
	signUpDate?: string;
	/** Undefined for ordinary users. */
	role?: string;
	/** Set only if the account was created with Google, Facebook or Apple and has no password yet. */
	hasPassword?: false;
	settings?: UserSettings;
	favoriteSeries?: Serie[];
	favoriteCharacters?: Character[];
	/** Publishers that the account works for, with its role there: "owner" for its own company. */
	editors?: { role: string; editor: { _id?: string; name: string } }[];
	giftsEnabled?: boolean;
	overview?: UserOverview;
	activity?: UserFigures;
	ban?: Ban;
}

export interface UserSettings {
	newsletter?: boolean;
	privateProfile?: boolean;
	showFavoriteSeries?: boolean;
	showFavoriteCharacters?: boolean;
	showLatestReviews?: boolean;
	notifications?: NotificationSettings;
}

export interface NotificationSettings {
	friends?: Partial<Record<'recommendations' | 'requests' | 'gifts', boolean>>;
	community?: Partial<Record<'discussions' | 'shares' | 'reactions', boolean>>;
	calendar?: Partial<Record<'releases' | 'events' | 'announcements' | 'adaptations', boolean>>;
}

export type UserOverview = Partial<
	Record<'friends' | 'series' | 'groups' | 'discussions' | 'reviews', number>
>;

export type UserFigures = Partial<
	Record<
		| 'library'
		| 'wishlistDigital'
		| 'wishlistPaper'
		| 'digital'
		| 'paper'
		| 'read'
		| 'reading'
		| 'ongoing'
		| 'completed',
		number
	>
>;

export interface Ban {
	active: boolean;
	startDate?: string;
	duration?: string;
	reason?: string;
	type?: string;
	group?: string;
}

/** Changed fields of the user's profile, including `settings`. */
export type UserChanges = Partial<Omit<User, '_id'>>;

/** Friendship between another user and the signed-in one. */
export type FriendshipState = 'friend' | 'not_friend' | 'pending_sent' | 'pending_received';

/** Profile of any user. For the signed-in user it is the complete `User`. */
export interface PublicProfile extends Omit<User, 'email'>, Partial<Pick<User, 'email'>> {
	isFriend?: FriendshipState;
	privateProfile?: boolean;
	latestReviews?: Review[];
}

export interface Friend extends UserSummary {
	/** ID of the other user; `_id` is the ID of the friendship. */
	userId: string;
	isFriend?: FriendshipState;
}

/** Settings that are only stored on the device. */
export interface ProfileSettings {
	vibration: boolean;
}

export interface DeviceInfo {
	platform: 'web' | 'ios' | 'android';
	deviceId: string;
	model?: string;
	osVersion?: string;
	/** Storage used by the app, in bytes. */
	memUsed?: number;
}

/** User names of the linked Google, Facebook, Apple and Mirovale accounts. */
export type LinkedAccounts = Partial<Record<'google' | 'facebook' | 'apple' | 'mirovale', string>>;

/** Entry of a user's activity list. */
export interface Activity {
	_id?: string;
	action: string;
	createdAt: string;
	user?: UserSummary;
	content: ActivityContent;
}

export interface ActivityContent {
	series?: Serie[];
	/** The related user, comment or review. The service sends the whole record, not just the ID. */
	entityId?: Partial<UserSummary>;
	entityKind?: string;
	transaction?: {
		_id: string;
		volumes: { number: number; coverImage: string }[];
		volumesNumber: number;
	};
	description?: string;
	format?: string;
	email?: string;
	group?: string;
	groupImage?: string;
	until?: string;
	category?: string;
	ticket?: string;
	discussion?: string;
	/** Further details as a JSON string. */
	info?: string;
}

export interface Referral {
	code: string;
	influencer?: boolean;
	totalUsers?: number;
	/** `username` is missing if the invited friend's account was deleted. */
	users?: { username?: string; date: string }[];
	referralsByMonth?: { year: number; month: string; redeemed: number; earning: number }[];
}

/** Answers to the questions for new users: tag IDs and keywords. */
export interface OnboardingPreferences {
	genres: string[];
	subgenres?: string[];
	categories: string[];
	vorlanDiscoverySource: string[];
	vorlanExpectedUse: string[];
}
