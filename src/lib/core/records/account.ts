import type { Serie } from './catalogue.ts';
import type { Character, Review } from './community.ts';
import type { UserSummary } from './summaries.ts';

/** The signed-in user. */
export interface User extends UserSummary {
	email: string;
	coverImage?: string;
	bio?: string;
	birthday?: string;
	location?: string;
	signUpDate?: string;
	/** "user" when missing. */
	role?: string;
	/** Present, and false, only while the account has no password. */
	hasPassword?: false;
	settings?: UserSettings;
	favoriteSeries?: Serie[];
	favoriteCharacters?: Character[];
	/** Publishers that the account works for; role "owner" marks its own. */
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

/** How another user stands to the signed-in one. */
export type FriendshipState = 'friend' | 'not_friend' | 'pending_sent' | 'pending_received';

/** Any user as the profile pages show them; on the own profile the whole `User`. */
export interface PublicProfile extends Omit<User, 'email'>, Partial<Pick<User, 'email'>> {
	isFriend?: FriendshipState;
	privateProfile?: boolean;
	latestReviews?: Review[];
}

export interface Friend extends UserSummary {
	/** The other user's id; `_id` is that of the friendship. */
	userId: string;
	isFriend?: FriendshipState;
}

/** Preferences that never leave the device. */
export interface ProfileSettings {
	vibration: boolean;
}

export interface DeviceInfo {
	platform: 'web' | 'ios' | 'android';
	deviceId: string;
	model?: string;
	osVersion?: string;
	/** What the app takes, in bytes. */
	memUsed?: number;
}

/** The names under which outside accounts are joined to this one. */
export type LinkedAccounts = Partial<Record<'google' | 'facebook' | 'apple' | 'mirovale', string>>;

/** An entry of a user's history. */
export interface Activity {
	_id?: string;
	action: string;
	createdAt: string;
	user?: UserSummary;
	content: ActivityContent;
}

export interface ActivityContent {
	series?: Serie[];
	/** The user, comment or review at the other end, whole despite the name. */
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
	/** JSON text with further values. */
	info?: string;
}

export interface Referral {
	code: string;
	influencer?: boolean;
	totalUsers?: number;
	/** Without a name once they are gone. */
	users?: { username?: string; date: string }[];
	referralsByMonth?: { year: number; month: string; redeemed: number; earning: number }[];
}

/** What a new user answered: ids of tags, and words. */
export interface OnboardingPreferences {
	genres: string[];
	subgenres?: string[];
	categories: string[];
	vorlanDiscoverySource: string[];
	vorlanExpectedUse: string[];
}
