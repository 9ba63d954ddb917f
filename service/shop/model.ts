/** What only the shop's routes keep. Amounts are in coins, prices in euro. */
export interface ShopRecords {
	packages: CoinPackage[];
	plans: Plan[];
	codes: Code[];
	referrals: Referral[];
	checkouts: Checkout[];
	season: Season;
	/** How many reads of the wallet or the subscription pass before a payment shows. */
	delay: number;
}

export interface CoinPackage {
	_id: string;
	name: string;
	title: string;
	amount: number;
	bonus?: number;
	price: number;
}

export interface Plan {
	_id: string;
	type: 'basic' | 'collectionist';
	renewalPeriod: 'month' | 'year';
	price: number;
	promo: { _id: string; price: number; expirationPromo: string }[];
}

/** A code that can be typed in the shop. */
export interface Code {
	code: string;
	kind: 'coupon' | 'gift_card';
	/** Coins of a gift card. */
	value: number;
	/** What a coupon code turns into. */
	specifications?: Record<string, unknown>;
	expires: string;
	/** User ids. */
	redeemedBy: string[];
}

export interface Referral {
	userId: string;
	code: string;
	influencer: boolean;
	expires?: string;
	uses: { userId: string; date: string }[];
	byMonth: { year: number; month: string; redeemed: number; earning: number }[];
}

/** A payment page that was handed out. */
export interface Checkout {
	_id: string;
	userId: string;
	/** Where the person came from. */
	returnTo: string;
	gateway: 'stripe' | 'paypal';
	title: string;
	price: number;
	order:
		| { kind: 'coins'; packId: string; referralCode?: string }
		| { kind: 'subscription'; planId: string };
	status: 'open' | 'paid' | 'delivered' | 'cancelled';
	/** Reads still to pass before a paid order is delivered. */
	wait: number;
}

export interface Challenge {
	_id: string;
	/** Its kind, "#" and a suffix. */
	code: string;
	name: string;
	description: string;
	duration: 'day' | 'week' | 'season';
	startDate: string;
	endDate: string;
	target: number;
}

export interface Reward {
	_id: string;
	xpRequired?: number;
	premium: boolean;
	prize: 'coins' | 'coupon' | 'volume';
	quantity?: number;
	volume?: { pathName: string; number: number };
	startDate?: string;
	endDate?: string;
}

export interface Season {
	name: string;
	startDate: string;
	endDate: string;
	rewards: Reward[];
	specialRewards: Reward[];
	challenges: Challenge[];
	events: {
		title: string;
		description: string;
		quantity: number;
		startDate: string;
		endDate: string;
		challenges: Challenge[];
	}[];
	players: Player[];
}

export interface Player {
	userId: string;
	xp: number;
	/** Reward ids. */
	claimed: string[];
	/** Amount done by challenge id. */
	progress: Record<string, number>;
}

export function emptyShop(): ShopRecords {
	return {
		packages: [],
		plans: [],
		codes: [],
		referrals: [],
		checkouts: [],
		season: {
			name: '',
			startDate: '',
			endDate: '',
			rewards: [],
			specialRewards: [],
			challenges: [],
			events: [],
			players: []
		},
		delay: 0
	};
}
