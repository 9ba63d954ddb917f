/** Records of the shop. Prices and totals are in euros, all other amounts in coins. */

export interface Wallet {
	userId: string;
	balance: number;
	bonusCoins: number;
}

export interface CartEntry {
	userId: string;
	pathName: string;
	volumes: number[];
}

export interface Transaction {
	_id: string;
	kind: 'volumes' | 'coins' | 'subscription';
	/** ID of the user who paid. */
	userId: string;
	/** ID of the user who received the purchase; it equals `userId` unless the purchase was a gift. */
	receiverId: string;
	date: string;
	status: 'paid' | 'not_paid' | 'to_be_refunded' | 'refunded';
	refunded?: { status: 'accepted' | 'rejected'; reason: string };
	gateway: 'stripe' | 'paypal' | 'google' | 'apple' | 'coin';
	total: number;
	volumes?: { pathName: string; number: number; price: number }[];
	coinPackage?: { name: string };
	coins?: number;
	type?: string;
	billingPeriod?: string;
	subPeriod?: { start: string; end: string };
	credit_card?: string;
	/** Internal data of the service, which responses don't contain. */
	office?: { bonusSpent?: number; refundAt?: string; refundReason?: string; thanked?: boolean };
}

export interface Coupon {
	_id: string;
	userId: string;
	expirationDate: string;
	specifications: Record<string, unknown>;
	[other: string]: unknown;
}

export interface Subscription {
	_id: string;
	userId: string;
	active: boolean;
	trial: boolean;
	autoRenewal: boolean;
	/** Missing for subscriptions that were bought in the app. */
	startDate?: string;
	expires: string;
	lastSub?: string;
	billingPeriod: string;
	gateway: string;
	planId: string;
	changes?: { planId: string; price?: number };
	/** Number of months in the paid period for which the plan's bonus coins were credited. */
	monthsWithCoins: number;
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

/** Coupon or gift card code that users enter in the shop. */
export interface Code {
	code: string;
	kind: 'coupon' | 'gift_card';
	/** Coins of a gift card; 0 for coupons. */
	value: number;
	/** Discount and conditions of the coupon. */
	specifications?: Record<string, unknown>;
	expires: string;
	/** IDs of the users who have redeemed the code. */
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

/** Payment page of an order. */
export interface Checkout {
	_id: string;
	userId: string;
	/** URL of the app's page to which the payment page returns. */
	returnTo: string;
	gateway: 'stripe' | 'paypal';
	title: string;
	price: number;
	order:
		| { kind: 'coins'; packId: string; referralCode?: string }
		| { kind: 'subscription'; planId: string };
	status: 'open' | 'paid' | 'delivered' | 'refused' | 'cancelled';
	/** Remaining number of requests before the paid order is delivered. */
	wait: number;
}

export interface Challenge {
	_id: string;
	/** Kind of challenge with a suffix, such as "readingDay#day3". */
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
	/** IDs of the claimed rewards. */
	claimed: string[];
	/** Progress by challenge ID. */
	progress: Record<string, number>;
}

export class ShopRecords {
	wallets: Wallet[] = [];
	carts: CartEntry[] = [];
	transactions: Transaction[] = [];
	coupons: Coupon[] = [];
	subscriptions: Subscription[] = [];
	packages: CoinPackage[] = [];
	plans: Plan[] = [];
	codes: Code[] = [];
	referrals: Referral[] = [];
	checkouts: Checkout[] = [];
	season: Season = {
		name: '',
		startDate: '',
		endDate: '',
		rewards: [],
		specialRewards: [],
		challenges: [],
		events: [],
		players: []
	};
	/** Number of wallet or subscription requests before a payment is delivered; tests can set it. */
	paymentDelay = 0;
}
