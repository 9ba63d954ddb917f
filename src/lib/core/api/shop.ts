import { get, type Writable } from 'svelte/store';
import { PUBLIC_APP_VERSION } from '../config.ts';
import type {
	Cart,
	CoinPackage,
	Coupon,
	Cursor,
	PaymentGateway,
	RedeemCodeResult,
	SubscriptionPlan,
	Ticket,
	TicketFiles,
	TicketKind,
	UserSubscription,
	Wallet
} from '../records.ts';
import { savePreference, SUBSCRIPTIONS_KEY } from '../preferences.ts';
import { cartVolumesNumber, logged, offlineNavigation, subscriptions, wallet } from '../stores.ts';
import {
	asList,
	asRecord,
	convert,
	convertList,
	convertPage,
	uniqueEntries,
	idOrItself,
	postList,
	PUBLIC,
	QUIET
} from './responses.ts';
import { apiGet, apiPost, apiUpdate, path, PAYMENT_LIMIT_MS, type ApiResult } from './request.ts';
import {
	toCartVolumes,
	toSerie,
	toTransaction,
	type RawCartVolume,
	type RawSerie,
	type RawTransaction
} from './shapes.ts';

const latest = new WeakMap<object, Promise<boolean>>();

/**
 * Updates a store from a request. If the same store is refreshed again before the response arrives, only
 * the latest response is used, for all callers. Returns whether the store is up to date.
 */
function refresh<T>(
	store: Writable<T>,
	ask: () => Promise<ApiResult<T>>,
	onLoaded: (value: T) => void = store.set
): Promise<boolean> {
	if (!get(logged) || get(offlineNavigation)) return Promise.resolve(false);
	const call: Promise<boolean> = ask().then((answer) => {
		if (latest.get(store) !== call) return latest.get(store) ?? true;
		if (answer.error) return false;
		onLoaded(answer.data);
		return true;
	});
	latest.set(store, call);
	return call;
}

/** `errorData` of an error response lists the volumes that can't be bought. */
export const buyVolumes = ({
	to,
	volumeIds,
	billing_info,
	coupon
}: {
	/** Username of the recipient. */
	to: string;
	volumeIds: string[];
	billing_info?: unknown;
	coupon?: string;
}) =>
	asRecord(
		apiPost<{ tx?: string; mirovale?: boolean }>('/payments/buy/volumes', {
			body: { to, volumeIds, billing_info, coupon },
			limit: PAYMENT_LIMIT_MS
		})
	);

type TransactionRequest = Cursor & { filter?: Record<string, unknown> };

const transactionsOf = (kind: string) => (request: TransactionRequest) =>
	convertPage(
		postList<RawTransaction>(
			`/payments/transactions/${kind}`,
			request,
			undefined,
			({ _id, date }) => date && _id
		),
		toTransaction
	);
export const getVolumeTransactions = transactionsOf('volumes');
export const getCoinTransactions = transactionsOf('coins');
export const getSubscriptionTransactions = transactionsOf('subscriptions');

export const getTransaction = (transactionId: string) =>
	convert(
		asRecord(apiGet<RawTransaction>(path`/payments/transaction/${transactionId}`)),
		toTransaction
	);

interface RefundRequest {
	transactionId: string;
	reason: string;
	comment?: string;
}

export const refundVolumes = ({ transactionId, ...body }: RefundRequest) =>
	apiPost(path`/payments/transaction/${transactionId}/refund/volumes`, {
		body,
		limit: PAYMENT_LIMIT_MS
	});
export const refundCoins = ({ transactionId, ...body }: RefundRequest) =>
	apiPost(path`/payments/transaction/${transactionId}/refund/coins`, {
		body,
		limit: PAYMENT_LIMIT_MS
	});

/**
 * Returns the ID of a usable coupon. Coupons without `specifications` have no known discount and are
 * removed.
 */
const couponId = ({ _id, specifications }: Coupon) => specifications && _id;

/**
 * Redeems coupons and gift cards immediately. For a friend's code, it only returns what the code would
 * give.
 */
export const checkCouponCode = (body: { code: string }) =>
	convert(asRecord(apiPost<RedeemCodeResult>('/payments/checkCode', { body })), (result) =>
		result.codeType === 'coupon'
			? { ...result, value: uniqueEntries(result.value, couponId) }
			: result
	);

export const getMyCoupons = () =>
	asList(apiPost<Coupon[]>('/coupons/mine'), couponId, 'COUPON_ERROR.NO_COUPONS_AVAILABLE');

export const getCart = () =>
	convertList(
		asList(
			apiGet<{ series: RawSerie; volumes: RawCartVolume[] }[]>('/carts'),
			({ series, volumes }) => volumes.length > 0 && series.pathName
		),
		({ series, volumes }): Cart[number] => ({
			series: toSerie(series),
			volumes: toCartVolumes(volumes)
		})
	);

/** Adds volumes of a series to the cart, by number. */
export const updateCart = ({ volumes, seriesPath }: { volumes: number[]; seriesPath: string }) =>
	apiUpdate('/carts', { body: { volumes, series: seriesPath } });

export const removeFromCart = (body: { series: { pathName: string; volumes: number[] }[] }) =>
	apiUpdate('/carts/remove', { body });

export const refreshCartCount = () =>
	refresh(cartVolumesNumber, () =>
		convert(
			apiGet<{ volumes?: number } | undefined>('/carts/volumes/number', { params: QUIET }),
			(data) => data?.volumes ?? 0
		)
	);

export const getCoinPackages = () =>
	asList(
		apiGet<CoinPackage[]>('/wallets/packages'),
		({ _id, name, price }) => name && price && _id
	);

/** Returns the URL of the checkout page. */
export const addWalletBalance = (body: {
	packId: string;
	gateway: PaymentGateway;
	referralCode?: string;
	to?: string;
	balance?: number;
	quantity?: number;
	billing_info?: unknown;
}) => asRecord(apiPost<{ url: string }>('/wallets/add/balance', { body, limit: PAYMENT_LIMIT_MS }));

export const getWallet = () =>
	convert(apiGet<Partial<Wallet> | undefined>('/wallets', { params: QUIET }), (data): Wallet => ({
		balance: 0,
		bonusCoins: 0,
		total: 0,
		...data
	}));

export const refreshWallet = () => refresh(wallet, getWallet);

/** Name of the only product with a subscription. */
const SUBSCRIPTION_NAME = 'Vorlan';

export const getActiveSubscriptions = () =>
	asList(
		apiGet<Partial<UserSubscription>[]>('/subscription/active', {
			params: { ...QUIET, names: [SUBSCRIPTION_NAME] }
		}),
		idOrItself
	);

/** Updates the subscription store and saves it for offline reading. */
export function cacheSubscriptions(records: Partial<UserSubscription>[]): void {
	latest.delete(subscriptions);
	subscriptions.set(records);
	void savePreference(SUBSCRIPTIONS_KEY, records);
}

export const refreshSubscriptions = () =>
	refresh(subscriptions, getActiveSubscriptions, cacheSubscriptions);

export const getAvailablePlans = () =>
	convert(
		asList(
			apiGet<{ name: string; plans: SubscriptionPlan[] }[]>('/subscription/available'),
			({ name }) => name
		),
		(products) => {
			const product = products.find(({ name }) => name === SUBSCRIPTION_NAME);
			const plans = uniqueEntries(product?.plans, ({ _id, price }) => price && _id);
			return plans.map(({ promo = [], ...plan }) => ({ ...plan, promo }));
		}
	);

/** Returns the URL of the checkout page if a payment is needed. */
const orderSubscription = (path: string, body: object) =>
	convert(
		apiPost<{ url?: string } | undefined>(path, { body, limit: PAYMENT_LIMIT_MS }),
		(data = {}) => data
	);

export const buySubscription = (body: {
	planId: string;
	gateway: PaymentGateway;
	promoId?: string;
}) => orderSubscription('/subscription/buy', body);

export const changeSubscriptionPlan = (body: {
	planId: string;
	activeSubId: string;
	promoId?: string;
}) => orderSubscription('/subscription/manage/plan', body);

export const endSubscription = (body: {
	activeSubId: string;
	comment?: string;
	reason?: string;
	refund?: boolean;
}) => apiPost('/subscription/end', { body, limit: PAYMENT_LIMIT_MS });

/** Reports that a chapter was read under the subscription. */
export const readSubscriptionWithChecks = (body: {
	editorId: string;
	seriesId: string;
	volumeId: string;
	monthlyReadings: string[];
	lifeReadings: string[];
	sessionPagesRead: number;
}) => apiPost('/subscription/readWithChecks', { params: QUIET, body });

export const createTicket = ({
	kind,
	content,
	email,
	title,
	text,
	files
}: {
	kind: TicketKind;
	email: string;
	title?: string;
	text: string;
	files?: TicketFiles;
	/** Missing items, for reports of the kind "be_missing_content". */
	content?: string[];
}) =>
	apiPost<Ticket>('/tickets/create', {
		params: PUBLIC,
		body: {
			kind,
			from: 'app',
			appVersion: PUBLIC_APP_VERSION,
			message: { email, title, text, files },
			content
		}
	});
