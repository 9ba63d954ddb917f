/** The ways from an open series to the coin shop and the cart. */
import { get } from 'svelte/store';

import { act } from '#lib/core/act.svelte.ts';
import { refreshCartCount, updateCart } from '#lib/core/api/shop.ts';
import { openPopup } from '#lib/core/history.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { CoinShopOptions, CoinShopStep, Volume } from '#lib/core/records.ts';
import * as stores from '#lib/core/stores.ts';
import { showNotice } from '#lib/core/notice.ts';
import type { ShownSerie } from './shown-serie.svelte.ts';

export function openCoinShop(
	{ pathName, record }: ShownSerie,
	volumes: Volume[],
	coinShopStep: CoinShopStep,
	options: Partial<CoinShopOptions> = {}
): Promise<void> {
	if (!get(stores.logged)) return openPopup('showPopupLogin');
	const { coverImage, editors: editor, title } = record;
	const seriesList = [{ pathName, coverImage, titleIT: title.it, editor, volumes }];
	return openPopup('showPopupCoinShop', pathName, {
		coinShopStep,
		coinShopData: { ...options, pathName, seriesList }
	});
}

/** Lets the user pick from all volumes. */
export function buyVolumes(serie: ShownSerie): Promise<void> {
	const { volumes = [], userData } = serie;
	return openCoinShop(serie, volumes, 'select', {
		volumesForSelect: volumes,
		wishlistForSelect: userData.wishlist?.digital ?? [],
		purchasedForSelect: userData.purchased ?? []
	});
}

/** Goes straight to the till, or first tells that a subscription holds the volume too. */
export function buyVolume(serie: ShownSerie, volume: Volume): Promise<void> {
	const suggests = volume.subscription && !get(stores.shop).hideSubStep && !get(stores.subscribed);
	return openCoinShop(serie, [volume], suggests ? 'subscription' : 'confirm');
}

export async function addToCart(pathName: string, { number }: Volume): Promise<void> {
	const added = await act(`cart ${number} ${pathName}`, {
		toggles: true,
		save: () => updateCart({ volumes: [number], seriesPath: pathName }),
		explain: ({ data }) =>
			data === 'CART_ERROR.VOLUMES_ALREADY_IN_CART'
				? get(t)('ctx.cart.volume_already_added')
				: undefined
	});
	if (!added) return;
	showNotice(get(t)('ctx.cart.volume_added'));
	stores.cartShake.set(true);
	void refreshCartCount();
}
