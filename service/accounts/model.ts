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
	/** Path names and character ids, in the user's order; answers carry the records. */
	favoriteSeries: string[];
	favoriteCharacters: string[];
	ban?: { active: boolean; type: string; startDate: string; duration: string; reason: string };
	billing_info?: Record<string, unknown>;
	subBillingInfo?: Record<string, unknown>;
}

export type Provider = 'google' | 'facebook' | 'apple';

/** What never leaves the service. */
export interface Account {
	userId: string;
	/** Salted hash; empty for accounts made through a provider. */
	password: string;
	verified: boolean;
	temporaryEmail: string;
	/** The person's id at each linked provider. */
	providers: Partial<Record<Provider | 'mirovale', string>>;
	devices: string[];
	/** Has been through the welcome screens. */
	welcomed: boolean;
	/** Code of the friend who brought this person, for both of whom the first package brings more. */
	friendReferral?: string;
	/** Set while a new password is awaited; the higher, the later it was asked for. */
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
	/** Who asked. */
	from: string;
	to: string;
	accepted: boolean;
	createdAt: string;
}

export class AccountRecords {
	users: User[] = [];
	accounts: Account[] = [];
	sessions: Session[] = [];
	/** Devices that have had the welcome gift. */
	giftedDevices: string[] = [];
	friendships: Friendship[] = [];
}
