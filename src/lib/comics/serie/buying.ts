/** Opens the coin shop or adds volumes to the cart, for all screens that sell volumes. */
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

/**
 * Converts a series for the coin shop. Only the current publisher is passed, because some coupons are
 * limited to one.
 */
export function forCoinShop(
	{ pathName, title, coverImage, editors, publisher }: Serie,
	volumes: CoinShopSerie['volumes']
): CoinShopSerie {
	const editor = publisher?.name ?? editors[0];
	return { pathName, titleIT: title.it, coverImage, editor: editor ? [editor] : [], volumes };
}

/** Preloads the coin shop's code, so that it opens immediately. */
export const prepareCoinShop = () => loadPopup('CoinShopPopup').catch(() => {});

export function openCoinShop(options: CoinShopOptions): Promise<void> {
	if (!get(stores.logged)) return openPopup('showPopupLogin');
	const { seriesList, coinShopStep = 'confirm' } = options;
	stores.coinShopOptions.set(options);
	return openPopup('showPopupCoinShop', seriesList[0]?.pathName, { coinShopStep });
}

/**
 * Returns the shop's first step. Users without a subscription see an offer first, if it includes one of
 * the volumes.
 */
export function stepToPay(volumes: readonly Pick<Volume, 'subscription'>[]): CoinShopStep {
	const suggests = !get(stores.shop).hideSubStep && !get(stores.subscribed);
	return suggests && volumes.some(({ subscription }) => subscription) ? 'subscription' : 'confirm';
}

/** Opens the coin shop with a selection of all volumes. */
export function pickVolumes({ record, volumes = [] }: KnownSerie): Promise<void> {
	return openCoinShop({
		seriesList: [forCoinShop(record, [])],
		coinShopStep: 'select',
		volumesForSelect: volumes,
		showHideSubStep: true
	});
}

/** Opens the coin shop to pay for one volume. `coinShopStep` can insert a step before that. */
export function buyVolume(
	{ record }: Pick<KnownSerie, 'record'>,
	volume: Volume,
	options: Partial<CoinShopOptions> = {}
): Promise<void> {
	return openCoinShop({ seriesList: [forCoinShop(record, [volume])], ...options });
}

/** Adds volumes to the cart. Returns whether that succeeded. */
export async function addToCart(pathName: string, volumes: readonly number[]): Promise<boolean> {
	const several = volumes.length > 1;
	const added = await runAction(`cart ${volumes.join()} ${pathName}`, {
		toggles: true,
		save: () => updateCart({ volumes: [...volumes], seriesPath: pathName }),
		explain: ({ data }) => {
			if (data !== 'CART_ERROR.VOLUMES_ALREADY_IN_CART') return undefined;
			// This error means that the volumes were added on another device, or by an earlier request whose
			// response was lost.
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
