export interface User {
	_id: string;
	username: string;
	email: string;
	profileImage: string;
	coverImage: string;
	bio: string;
	location?: string;
	birthday?: string;
	role: string;
	hasPassword: boolean;
	signUpDate: string;
	lastActivity: string;
	giftsEnabled: boolean;
	settings: {
		newsletter: boolean;
		privateProfile: boolean;
		showFavoriteSeries: boolean;
		showFavoriteCharacters: boolean;
		showLatestReviews: boolean;
		notifications: Record<string, unknown>;
		[other: string]: unknown;
	};
	/** Path names of the series, in the user's order; responses contain the series themselves. */
	favoriteSeries: string[];
	favoriteCharacters: string[];
	ban?: { active: boolean; type: string; startDate: string; duration: string; reason: string };
	billing_info?: Record<string, unknown>;
	subBillingInfo?: Record<string, unknown>;
}

export type Provider = 'google' | 'facebook' | 'apple';

/** Private data of a user, which responses never contain. */
export interface Account {
	userId: string;
	/** Salted hash; empty for accounts created with Google, Facebook or Apple. */
	password: string;
	verified: boolean;
	temporaryEmail: string;
	/** E-mail address of the user at each linked sign-in provider. */
	providers: Partial<Record<Provider | 'mirovale', string>>;
	devices: string[];
	/** Whether the user has completed the welcome screens. */
	welcomed: boolean;
	/** Referral code of the friend who invited the user; removed after the first coin purchase. */
	friendReferral?: string;
	/** Set while a password reset is pending. Later requests have higher numbers. */
	recovery?: number;
	roleRequest?: Record<string, unknown>;
}

export interface Session {
	token: string;
	userId: string;
	createdAt: string;
}

export interface Friendship {
	_id: string;
	/** ID of the user who sent the friend request. */
	from: string;
	to: string;
	accepted: boolean;
	createdAt: string;
}

export class AccountRecords {
	users: User[] = [];
	accounts: Account[] = [];
	sessions: Session[] = [];
	/** Fingerprints of the devices that have received the welcome gift. */
	giftedDevices: string[] = [];
	friendships: Friendship[] = [];
}
