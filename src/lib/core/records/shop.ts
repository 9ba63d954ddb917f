import type { Serie, Volume } from './catalogue.ts';
import type { SerieSummary } from './summaries.ts';

/** The user's coins. */
export interface Wallet {
	balance: number;
	bonusCoins: number;
	total: number;
}

export interface CoinPackage {
	_id: string;
	/** The tier, which picks the picture. */
	name: string;
	title: string;
	amount: number;
	bonus?: number;
	price: number;
}

export interface Coupon {
	_id: string;
	expirationDate?: string;
	specifications: {
		typeCoupon?: string;
		/** The share taken off, 0 to 1. */
		discount?: number;
		/** Coins taken off; the discount then does not count. */
		credit?: number;
		minVolumesToPurchase?: number;
		/** In coins. */
		minAmountToPurchase?: number;
		specificSeries?: { pathName: string; titleIT: string }[];
		specificEditor?: { name: string }[];
	};
}

/** What a typed code turned out to be. */
export type RedeemCodeResult =
	| { codeType: 'referral_friend' | 'referral_influencer'; value: number; name: string }
	| { codeType: 'gift_card'; value: number }
	/** All coupons of the user, the new one last. */
	| { codeType: 'coupon'; value: Coupon[] };

export type CartVolume = Pick<
	Volume,
	'_id' | 'number' | 'coverImage' | 'price' | 'purchasable' | 'publicationDate'
>;

/** Volumes of one series, in the cart or wished for. */
export interface CartEntry {
	series: Serie;
	volumes: CartVolume[];
}

export type Cart = CartEntry[];

/** One series of a purchase. */
export interface CoinShopSerie {
	pathName: string;
	titleIT: string;
	coverImage?: string;
	/** Names of publishers, which coupons may ask for. */
	editor: string[];
	volumes: (CartVolume & { subscription?: boolean })[];
}

export type CoinShopStep = 'select' | 'subscription' | 'confirm' | 'summary' | 'coupon' | 'gift';

/** What the coin shop opens on. */
export interface CoinShopOptions {
	seriesList: CoinShopSerie[];
	/** The step that it begins with: the purchase itself, unless something comes before it. */
	coinShopStep?: CoinShopStep;
	/** What the step "select" offers, of the one series. */
	volumesForSelect?: Volume[];
	/** Tells whose subscription has run out. */
	showExpirationBanner?: boolean;
	/** Lets the user be spared the word about the subscription. */
	showHideSubStep?: boolean;
}

/** The friend who gets what is being bought. */
export interface GiftData {
	vorlanFriendId: string;
	username: string;
	profileImage?: string;
}

/** A purchase that waits for coins: its price in coins, and the covers of its volumes. */
export interface UnpaidPurchase {
	price: number;
	volumes: string[];
}

export interface PurchaseTransactionResult {
	status: 'success' | 'failure' | 'waiting' | 'too-much-waiting';
	/** Missing for volumes. */
	type?: 'coin';
	gateway?: PaymentGateway;
	isGift?: boolean;
}

export interface PurchaseResult {
	transaction?: PurchaseTransactionResult;
}

export type PaymentGateway = 'stripe' | 'paypal' | 'google' | 'apple' | 'coin';
export type TransactionStatus = 'paid' | 'not_paid' | 'to_be_refunded' | 'refunded';

interface Party {
	username?: string;
	email?: string;
}

export interface BoughtSerie extends SerieSummary {
	volumes: { number: number; price: number; coverImage: string }[];
}

export interface Transaction {
	_id: string;
	date: string;
	status: TransactionStatus;
	/** The outcome of a refund request. */
	refunded?: { status: 'accepted' | 'rejected'; reason?: string };
	gateway: PaymentGateway;
	/** Its last digits. */
	credit_card?: string;
	gift?: boolean;
	payer?: Party;
	/** Stands in for `payer` in older records. */
	user?: Party;
	receiver?: Party;
	total: number;

	/** Of volumes. */
	series?: BoughtSerie[];
	/** Of coins. */
	coinPackage?: { name: string };
	coins?: number;
	/** Of a subscription. */
	type?: PlanType;
	billingPeriod?: RenewalPeriod;
	subPeriod?: { start: string; end: string };
}

export type PlanType = 'basic' | 'collectionist';
export type RenewalPeriod = 'month' | 'year';

export type SubscriptionStatus =
	'trial' | 'subbed' | 'expired' | 'not_subbed' | 'subbed_with_cancellation';

export interface SubscriptionPlan {
	_id: string;
	type: PlanType;
	renewalPeriod: RenewalPeriod;
	price: number;
	promo: { _id: string; price: number; expirationPromo: string }[];
}

/** Whoever never subscribed has an empty record, or none. */
export interface UserSubscription {
	_id: string;
	active: boolean;
	trial: boolean;
	/** False once cancelled. */
	autoRenewal: boolean;
	startDate: string;
	/** End of the paid period, when it renews or `changes` apply. */
	expires: string;
	lastSub: string;
	/** Missing before the first renewal. */
	lastRenewal?: string;
	billingPeriod: RenewalPeriod;
	gateway: PaymentGateway;
	plan: Pick<SubscriptionPlan, '_id' | 'type' | 'renewalPeriod' | 'price'>;
	changes?: { plan?: Pick<SubscriptionPlan, 'type' | 'renewalPeriod'> };
}

/** A change of subscription that the user has set out for; empty without one. */
export interface SubscriptionChange {
	from?: UserSubscription['plan'] | 'not_subbed' | 'subbed_with_expiration';
	to?: SubscriptionPlan | 'same_plan';
}
