import type { Serie, Volume } from './catalogue.ts';
import type { SerieSummary } from './summaries.ts';

export interface Wallet {
	balance: number;
	bonusCoins: number;
	total: number;
}

export interface CoinPackage {
	_id: string;
	/** Also the name of the package's picture in `/images/coin-packages`. */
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
		/** Discount between 0 and 1. */
		discount?: number;
		/** Discount in coins, which takes precedence over `discount`. */
		credit?: number;
		minVolumesToPurchase?: number;
		/** Minimum price of the purchase, in coins. */
		minAmountToPurchase?: number;
		specificSeries?: { pathName: string; titleIT: string }[];
		specificEditor?: { name: string }[];
	};
}

/** Result of redeeming a code, by the kind of code. */
export type RedeemCodeResult =
	| { codeType: 'referral_friend' | 'referral_influencer'; value: number; name: string }
	| { codeType: 'gift_card'; value: number }
	/** All coupons of the user, including the new one at the end. */
	| { codeType: 'coupon'; value: Coupon[] };

export type CartVolume = Pick<
	Volume,
	'_id' | 'number' | 'coverImage' | 'price' | 'purchasable' | 'publicationDate'
>;

/** Volumes of a series in the cart or on the wishlist. */
export interface CartEntry {
	series: Serie;
	volumes: CartVolume[];
}

export type Cart = CartEntry[];

/** Series with the volumes to buy. */
export interface CoinShopSerie {
	pathName: string;
	titleIT: string;
	coverImage?: string;
	/** Publisher names, to check the conditions of coupons. */
	editor: string[];
	volumes: (CartVolume & { subscription?: boolean })[];
}

export type CoinShopStep = 'select' | 'subscription' | 'confirm' | 'summary' | 'coupon' | 'gift';

/** Parameters for opening the coin shop. */
export interface CoinShopOptions {
	seriesList: CoinShopSerie[];
	/** First step; defaults to the purchase itself. */
	coinShopStep?: CoinShopStep;
	/** Volumes offered in the step "select", if there is only one series. */
	volumesForSelect?: Volume[];
	/** Shows that the subscription has expired. */
	showExpirationBanner?: boolean;
	/** Offers to hide the advertisement for the subscription in the future. */
	showHideSubStep?: boolean;
}

/** Recipient of a gift. */
export interface GiftData {
	vorlanFriendId: string;
	username: string;
	profileImage?: string;
}

/** Purchase for which the user needs more coins: its price in coins and the covers of its volumes. */
export interface UnpaidPurchase {
	price: number;
	volumes: string[];
}

export interface PurchaseTransactionResult {
	status: 'success' | 'failure' | 'waiting' | 'too-much-waiting';
	/** Undefined for purchases of volumes. */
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
	/** Result of the refund request. */
	refunded?: { status: 'accepted' | 'rejected'; reason?: string };
	gateway: PaymentGateway;
	/** Last digits of the card number. */
	credit_card?: string;
	gift?: boolean;
	payer?: Party;
	/** Replaces `payer` in older records. */
	user?: Party;
	receiver?: Party;
	total: number;

	/** Only for purchases of volumes. */
	series?: BoughtSerie[];
	/** Only for purchases of coins. */
	coinPackage?: { name: string };
	coins?: number;
	/** Only for subscriptions. */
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

/** Subscription of the signed-in user. Missing, or an empty record, if the user has never subscribed. */
export interface UserSubscription {
	_id: string;
	active: boolean;
	trial: boolean;
	/** False after a cancellation. */
	autoRenewal: boolean;
	startDate: string;
	/** End of the paid period. The subscription is then renewed, or `changes` take effect. */
	expires: string;
	lastSub: string;
	/** Undefined before the first renewal. */
	lastRenewal?: string;
	billingPeriod: RenewalPeriod;
	gateway: PaymentGateway;
	plan: Pick<SubscriptionPlan, '_id' | 'type' | 'renewalPeriod' | 'price'>;
	changes?: { plan?: Pick<SubscriptionPlan, 'type' | 'renewalPeriod'> };
}

/** Change of subscription that the user has selected but not yet paid for. Empty without one. */
export interface SubscriptionChange {
	from?: UserSubscription['plan'] | 'not_subbed' | 'subbed_with_expiration';
	to?: SubscriptionPlan | 'same_plan';
}
