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

/** What is being bought, from the opening of the shop until its closing. */
export class CoinShop {
	readonly options: CoinShopOptions;
	seriesList = $state.raw<readonly CoinShopSerie[]>([]);
	activeCoupon = $state.raw<Coupon>();
	/** Ticked in the step "coupon", and still to be confirmed. */
	chosenCoupon = $state.raw<Coupon>();
	/** Who gets the volumes; nobody when the user buys for themselves. */
	giftData = $state.raw<GiftData>();
	/** The volumes, by `_id`, for which the service has refused the purchase. */
	alreadyBoughtVolumes = $state.raw<readonly string[]>([]);
	notPurchasableVolumes = $state.raw<readonly string[]>([]);

	/** The choice of the step "select", which is left and come back to. */
	readonly selection: VolumeSelection;
	/** Has the user left it? What runs on then must not touch the page that they are on. */
	gone = false;
	/** The user has the volume already: who gets it is the first step, before the recap. */
	readonly #beginsWithGift: boolean;
	/** Ends once nothing of it is left in the history below what comes next. */
	readonly close: () => unknown;
	/** Under way; tells whether the prices are those of now. */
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

	/** What the screens know of prices may be hours old. */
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
		this.seriesList = withOffers(this.seriesList, pathName, data.volumes);
		this.selection.renew(data.volumes);
		this.#checkCoupon();
		return true;
	}

	get volumes() {
		return volumesOf(this.seriesList);
	}
	/** In coins, before the coupon. */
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
	/** The text that says why a volume can't be bought. */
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
	/** Back to the step before, once, however often it is asked for. */
	leave = (coinShopStep: CoinShopStep) => closePopup('coinShopStep', coinShopStep);

	continueFromSelection(): void {
		const { selected } = this.selection;
		this.seriesList = this.seriesList.map((serie) => ({ ...serie, volumes: [...selected] }));
		this.#forgetRefusal();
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
		// What the friend has is another matter than what the user has.
		this.#forgetRefusal();
		this.#checkCoupon();
		void (this.#beginsWithGift ? this.goTo('confirm') : this.leave('gift'));
	}

	removeRecipient(): void {
		this.giftData = undefined;
		this.#forgetRefusal();
	}

	#forgetRefusal(): void {
		this.alreadyBoughtVolumes = [];
		this.notPurchasableVolumes = [];
	}

	/** A coupon may no longer fit what has become of the purchase. */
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
		// The app may have thought that there was enough.
		await refreshWallet();
		if (this.gone) return;
		const volumes = this.volumes.map(({ coverImage }) => coverImage);
		await openPopup('showPopupCoinPackages', true, {
			coinPackagesData: { price: this.finalPrice, volumes }
		});
	}

	/** `hasLeft` tells whether the user has turned back from what they are to pay. */
	async buy(hasLeft: () => boolean): Promise<void> {
		if (this.loading) return;
		this.#paying = true;
		try {
			const { finalPrice } = this;
			const [isKnown, before] = await Promise.all([this.#renewPrices(), knownPayments()]);
			// Nothing was sent yet, and what is chosen by now was never confirmed.
			if (hasLeft()) return;
			if (!isKnown || !before) {
				return navigator.onLine ? showGenericError() : showNotice(get(t)('common.offline_error'));
			}
			const unsold = this.volumes.filter((volume) => !isForSale(volume));
			if (unsold.length > 0) {
				this.notPurchasableVolumes = unsold.map(({ _id }) => _id);
				showNotice(get(t)('ctx.info_buy_volume.not_purchasable'));
			}
			// Nobody pays more than the amount that they have seen.
			else if (this.finalPrice === finalPrice) await this.#pay(before);
			else {
				showNotice(get(t)('ctx.coin_shop.price_changed'));
				for (const { pathName } of this.seriesList) emit('cart', { pathName });
			}
		} finally {
			this.#paying = false;
		}
	}

	async #pay(before: readonly string[]): Promise<void> {
		const { seriesList, giftData, activeCoupon } = this;
		this.#forgetRefusal();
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
			// The screens that offered them don't know yet what the user has.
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
