/** The ways from a series, or several, to the coin shop and the cart. */
import { get } from 'svelte/store';

import { runAction } from '#lib/core/saving/actions.svelte.ts';
import { updateCart } from '#lib/core/api/shop.ts';
import { emit } from '#lib/core/saving/events.ts';
import { openPopup } from '#lib/core/history/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import { showNotice } from '#lib/core/notice.ts';
import { loadPopup } from '#lib/core/history/popups.ts';
import type {
	CoinShopOptions,
	CoinShopSerie,
	CoinShopStep,
	Serie,
	Volume
} from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import type { KnownSerie } from './known-serie.svelte.ts';

/** A series as the coin shop takes it; coupons ask for the name of its present publisher. */
export function forCoinShop(
	{ pathName, title, coverImage, editors, publisher }: Serie,
	volumes: CoinShopSerie['volumes']
): CoinShopSerie {
	const editor = publisher?.name ?? editors[0];
	return { pathName, titleIT: title.it, coverImage, editor: editor ? [editor] : [], volumes };
}

/** For the screens that sell: the shop opens with the tap, and not after its script has come. */
export const prepareCoinShop = () => loadPopup('CoinShopPopup').catch(() => {});

export function openCoinShop(options: CoinShopOptions): Promise<void> {
	if (!get(stores.logged)) return openPopup('showPopupLogin');
	const { seriesList, coinShopStep = 'confirm' } = options;
	stores.coinShopOptions.set(options);
	return openPopup('showPopupCoinShop', seriesList[0]?.pathName, { coinShopStep });
}

/** Straight to the till, or first a word about the subscription, which holds some of them too. */
export function stepToPay(volumes: readonly Pick<Volume, 'subscription'>[]): CoinShopStep {
	const suggests = !get(stores.shop).hideSubStep && !get(stores.subscribed);
	return suggests && volumes.some(({ subscription }) => subscription) ? 'subscription' : 'confirm';
}

/** Lets the user pick from all volumes. */
export function pickVolumes({ record, volumes = [] }: KnownSerie): Promise<void> {
	return openCoinShop({
		seriesList: [forCoinShop(record, [])],
		coinShopStep: 'select',
		volumesForSelect: volumes,
		showHideSubStep: true
	});
}

/** Goes straight to the till, unless `coinShopStep` names a step before it. */
export function buyVolume(
	{ record }: Pick<KnownSerie, 'record'>,
	volume: Volume,
	options: Partial<CoinShopOptions> = {}
): Promise<void> {
	return openCoinShop({ seriesList: [forCoinShop(record, [volume])], ...options });
}

/** Puts volumes of a series into the cart, and tells whether that was done. */
export async function addToCart(pathName: string, volumes: readonly number[]): Promise<boolean> {
	const several = volumes.length > 1;
	const added = await runAction(`cart ${volumes.join()} ${pathName}`, {
		toggles: true,
		save: () => updateCart({ volumes: [...volumes], seriesPath: pathName }),
		explain: ({ data }) => {
			if (data !== 'CART_ERROR.VOLUMES_ALREADY_IN_CART') return undefined;
			// Another device has put them there, or this very call, whose answer got lost.
			emit('cart', { pathName });
			return get(t)('ctx.cart.volume_already_added');
		}
	});
	if (!added) return false;
	showNotice(get(t)(several ? 'ctx.cart.volumes_added' : 'ctx.cart.volume_added'));
	stores.cartShake.set(true);
	emit('cart', { pathName });
	return true;
}
