/** The ways from an open series to the coin shop and the cart. */
import { get } from 'svelte/store';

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
	// The shop reads both when it opens.
	stores.coinShopSeriesList.set([{ pathName, coverImage, titleIT: title.it, editor, volumes }]);
	stores.coinShopOptions.set({ ...options, pathName });
	return openPopup('showPopupCoinShop', pathName, { coinShopStep });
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

export const cartAction = ({ number }: Volume) => `cart ${number}`;

export const addToCart = (serie: ShownSerie, volume: Volume): Promise<boolean> =>
	serie.actOnce(cartAction(volume), async () => {
		const answer = await updateCart({ volumes: [volume.number], seriesPath: serie.pathName });
		if (answer.error && answer.data === 'CART_ERROR.VOLUMES_ALREADY_IN_CART') {
			showNotice(get(t)('ctx.cart.volume_already_added'));
			return { ...answer, error: false };
		}
		if (!answer.error) {
			showNotice(get(t)('ctx.cart.volume_added'));
			stores.cartShake.set(true);
			void refreshCartCount();
		}
		return answer;
	});
