import { createContext } from 'svelte';
import { get } from 'svelte/store';

import { getSerieVolumes } from '#lib/core/api/series.ts';
import { refreshWallet } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import { closePopup, openPopup, updatePageState } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showGenericError, showNotice } from '#lib/core/notice.ts';
import { costOfAll } from '#lib/core/prices.ts';
import type {
	CoinShopOptions,
	CoinShopSerie,
	CoinShopStep,
	Coupon,
	GiftData
} from '#lib/core/records.ts';
import { stepToPay } from '#lib/comics/serie/buying.ts';
import { loadUserData } from '#lib/comics/serie/user-records.ts';
import { isForSale } from '#lib/comics/serie/volume-state.ts';
import { applyCouponToTotal, checkCouponEligibility } from '../coins/coupon-rules.ts';
import { volumesOf, withoutVolume } from '../volumes-by-serie.ts';
import { buyShopVolumes, isBuying, knownPayments } from './purchase.svelte.ts';
import { withOffers } from './shop-rules.ts';
import { VolumeSelection } from './volume-selection.svelte.ts';

/** State of a purchase while the coin shop is open. */
export class CoinShop {
	readonly options: CoinShopOptions;
	seriesList = $state.raw<readonly CoinShopSerie[]>([]);
	activeCoupon = $state.raw<Coupon>();
	/** Selected in the step "coupon", but not confirmed yet. */
	chosenCoupon = $state.raw<Coupon>();
	/** Recipient of a gift; undefined if the user buys for themselves. */
	giftData = $state.raw<GiftData>();
	/** `_id`s of volumes that the service has rejected. */
	alreadyBoughtVolumes = $state.raw<readonly string[]>([]);
	notPurchasableVolumes = $state.raw<readonly string[]>([]);

	/** Selection of the step "select", which is kept when the user returns to it. */
	readonly selection: VolumeSelection;
	/** True after the popup was closed. Pending requests must not affect the current page then. */
	gone = false;
	/** True if the user already owns the volume: then the first step is choosing a recipient. */
	readonly #beginsWithGift: boolean;
	/** Closes the shop. Resolves when its history entries are removed. */
	readonly close: () => unknown;
	/** Pending update of the prices. Resolves to whether they are up to date. */
	#renewal?: Promise<boolean>;
	#paying = $state(false);

	constructor(options: CoinShopOptions, close: () => unknown) {
		this.options = options;
		this.#beginsWithGift = options.coinShopStep === 'gift';
		const { seriesList, volumesForSelect = [] } = options;
		this.seriesList = seriesList;
		this.selection = new VolumeSelection(seriesList[0]?.pathName ?? '', volumesForSelect);
		this.close = close;
		void this.#renewPrices();
	}

	/**
	 * Updates the prices, because those from lists may be outdated. Resolves to whether all are up to date.
	 */
	#renewPrices(): Promise<boolean> {
		const renewals = () => this.seriesList.map(({ pathName }) => this.#renewPricesOf(pathName));
		return (this.#renewal ??= Promise.all(renewals()).then((known) => {
			this.#renewal = undefined;
			return !known.includes(false);
		}));
	}

	async #renewPricesOf(pathName: string): Promise<boolean> {
		const { error, data } = await getSerieVolumes(pathName);
		if (error) return false;
		const { totalPrice, finalPrice } = this;
		this.seriesList = withOffers(this.seriesList, pathName, data.volumes);
		if (this.finalPrice !== finalPrice && !this.gone)
			showNotice(get(t)('ctx.coin_shop.price_changed'));
		if (this.totalPrice !== totalPrice) emit('cart', { pathName });
		this.selection.renew(data.volumes);
		this.#checkCoupon();
		return true;
	}

	get volumes() {
		return volumesOf(this.seriesList);
	}
	/** Total price in coins, without the coupon. */
	get totalPrice(): number {
		return costOfAll(this.volumes).coins;
	}
	get finalPrice(): number {
		return this.priceWith(this.activeCoupon);
	}
	priceWith(coupon?: Coupon): number {
		return coupon ? applyCouponToTotal(this.totalPrice, coupon) : this.totalPrice;
	}
	get hasRefused(): boolean {
		return this.alreadyBoughtVolumes.length > 0 || this.notPurchasableVolumes.length > 0;
	}
	/** Returns the translation key of the reason why a volume can't be bought. */
	refusalOf = (id: string): string | undefined => {
		if (this.alreadyBoughtVolumes.includes(id)) {
			return `ctx.coin_shop.already_owned${this.giftData ? '_gift' : ''}`;
		}
		if (this.notPurchasableVolumes.includes(id)) return 'ctx.coin_shop.not_purchasable';
		return undefined;
	};
	get loading(): boolean {
		return this.#paying || isBuying();
	}

	goTo = (coinShopStep: CoinShopStep) => updatePageState({ coinShopStep });
	/** Returns to the previous step. Repeated calls have no further effect. */
	leave = (coinShopStep: CoinShopStep) => closePopup('coinShopStep', coinShopStep);

	continueFromSelection(): void {
		const { selected } = this.selection;
		this.seriesList = this.seriesList.map((serie) => ({ ...serie, volumes: [...selected] }));
		this.#clearRefusals();
		this.#checkCoupon();
		void this.goTo(stepToPay(selected));
	}

	removeVolume(pathName: string, number: number): void {
		if (this.volumes.length === 1) return showNotice(get(t)('ctx.coin_shop.cant_remove'));
		this.seriesList = withoutVolume(
			this.seriesList,
			(serie) => serie.pathName === pathName,
			number
		);
		const left = this.volumes.map(({ _id }) => _id);
		this.alreadyBoughtVolumes = this.alreadyBoughtVolumes.filter((id) => left.includes(id));
		this.notPurchasableVolumes = this.notPurchasableVolumes.filter((id) => left.includes(id));
		this.#checkCoupon();
	}

	chooseCoupon(coupon: Coupon): void {
		const problem = this.#problemOf(coupon);
		if (problem) showNotice(get(t)(...problem));
		this.chosenCoupon = problem ? undefined : coupon;
	}

	useCoupon(): void {
		this.activeCoupon = this.chosenCoupon;
		void this.leave('coupon');
	}

	openGift = () => (this.#beginsWithGift ? this.leave('confirm') : this.goTo('gift'));

	chooseRecipient(giftData: GiftData): void {
		this.giftData = giftData;
		// Removes errors about owned volumes, because they depend on the recipient.
		this.#clearRefusals();
		this.#checkCoupon();
		void (this.#beginsWithGift ? this.goTo('confirm') : this.leave('gift'));
	}

	removeRecipient(): void {
		this.giftData = undefined;
		this.#clearRefusals();
	}

	#clearRefusals(): void {
		this.alreadyBoughtVolumes = [];
		this.notPurchasableVolumes = [];
	}

	/** Removes the coupon if it no longer applies to the purchase. */
	#checkCoupon(): void {
		const problem = this.activeCoupon && this.#problemOf(this.activeCoupon);
		if (!problem) return;
		this.activeCoupon = undefined;
		showNotice(`${get(t)('ctx.coupons.taken_off')} ${get(t)(...problem)}`);
	}

	#problemOf(coupon: Coupon) {
		const { seriesList, totalPrice } = this;
		const isGift = this.giftData !== undefined;
		return checkCouponEligibility(coupon, { seriesList, totalPrice, isGift });
	}

	async #offerCoins(): Promise<void> {
		// Updates the wallet, because the purchase has failed although the app displayed enough coins.
		await refreshWallet();
		if (this.gone) return;
		const volumes = this.volumes.map(({ coverImage }) => coverImage);
		await openPopup('showPopupCoinPackages', true, {
			coinPackagesData: { price: this.finalPrice, volumes }
		});
	}

	/** Sends the purchase. `hasLeft` returns whether the user has left the payment step. */
	async buy(hasLeft: () => boolean): Promise<void> {
		if (this.loading) return;
		this.#paying = true;
		try {
			const { finalPrice } = this;
			const [isKnown, before] = await Promise.all([this.#renewPrices(), knownPayments()]);
			// Nothing was sent yet, so the purchase can be cancelled.
			if (hasLeft()) return;
			if (!isKnown || !before) {
				return navigator.onLine ? showGenericError() : showNotice(get(t)('common.offline_error'));
			}
			const unsold = this.volumes.filter((volume) => !isForSale(volume));
			if (unsold.length > 0) {
				this.notPurchasableVolumes = unsold.map(({ _id }) => _id);
				showNotice(get(t)('ctx.info_buy_volume.not_purchasable'));
			}
			// Only pays the price that the user has seen.
			else if (this.finalPrice === finalPrice) await this.#pay(before);
		} finally {
			this.#paying = false;
		}
	}

	async #pay(before: readonly string[]): Promise<void> {
		const { seriesList, giftData, activeCoupon } = this;
		this.#clearRefusals();
		const refusal = await buyShopVolumes({
			seriesList,
			giftData,
			coupon: activeCoupon?._id,
			before
		});
		if (!refusal) return void this.close();

		void refreshWallet();
		const failure = 'ctx.serie.chapters.buy_volumes.purchase_failure';
		const { data: code, errorData = {} } = refusal;
		if (this.gone) showNotice(get(t)(`${failure}.title`));
		else if (code === 'BUY_VOLUME.LOW_BALANCE') await this.#offerCoins();
		else if (code === 'BUY_VOLUME_ERROR.VOLUMES_ALREADY_BOUGHT') {
			this.alreadyBoughtVolumes = errorData.volumeIdsAlreadyBought ?? [];
			this.notPurchasableVolumes = errorData.volumeIdsNotPurchasable ?? [];
			const { length: volumes } = this.volumes;
			const isUnsold = this.notPurchasableVolumes.length > 0 && !this.alreadyBoughtVolumes.length;
			const text = isUnsold
				? 'ctx.info_buy_volume.not_purchasable'
				: `${failure}.already_bought${giftData ? '_gift' : ''}`;
			showNotice(get(t)(text, { volumes }));
			// Updates the library records, because the user already owns some of the volumes.
			if (!giftData) for (const { pathName } of seriesList) void loadUserData(pathName);
		} else if (code === 'BUY_VOLUME.CANNOT_GIFT_VOLUMES_TO_THIS_USER') {
			showNotice(get(t)(`${failure}.cant_gift_to_user`));
		} else if (code.startsWith('COUPON_ERROR.')) {
			this.activeCoupon = undefined;
			showNotice(get(t)('ctx.coupons.invalid_coupon'));
		} else {
			this.close();
			showNotice(get(t)(`${failure}.title`));
		}
	}
}

export const [getCoinShop, provideCoinShop] = createContext<CoinShop>();
