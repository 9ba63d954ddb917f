import { page } from '$app/state';
import { get } from 'svelte/store';

import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { refreshCartCount, refreshWallet } from '#lib/core/api/shop.ts';
import { loadingOverlay, logged, welcomeBonus } from '#lib/core/stores.ts';
import { findWelcomeGift } from '#lib/core/session/welcome-gift.ts';
import { isCovered } from '#lib/core/history/history.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';
import { maybeAskStoreReview } from './store-review.ts';

/** Whoever is looking at something already isn't interrupted, but told when home opens next. */
let giftWaits = false;

/** What is decided each time the home page opens. */
export async function startHome({ offerGift }: { offerGift: () => void }): Promise<void> {
	// A sign-in that led here ends with it.
	loadingOverlay.set(false);

	void refreshWallet();
	void refreshCartCount();
	await openLinkedSerie();
	giftWaits = (await findWelcomeGift()) || giftWaits;
	const isOnOffer = giftWaits && !get(logged) && get(welcomeBonus).eligible;
	if (isOnOffer && page.route.id === '/home' && !isCovered(page.state)) {
		giftWaits = false;
		offerGift();
	}
	await maybeAskStoreReview();
}

/** The address can name a series to open over the page, once. */
async function openLinkedSerie(): Promise<void> {
	const pathName = getQueryParam('pathName');
	if (!pathName) return;
	syncQueryParams({ pathName: '' });
	await openSerie(pathName);
}
