import { page } from '$app/state';
import { get } from 'svelte/store';

import { getQueryParam, syncQueryParams } from '#lib/core/history/query.ts';
import { refreshCartCount, refreshWallet } from '#lib/core/api/shop.ts';
import { loadingOverlay, logged, welcomeBonus } from '#lib/core/stores.ts';
import { findWelcomeGift } from '#lib/core/session/welcome-gift.ts';
import { isCovered } from '#lib/core/history/history.ts';
import { openSerie } from '#lib/core/history/open-serie.ts';
import { maybeAskStoreReview } from './store-review.ts';

/** True while a welcome gift has been found but not offered yet, for example because a popup was open. */
let isGiftPending = false;

export async function startHome({ offerGift }: { offerGift: () => void }): Promise<void> {
	// Hides the loading overlay, which sign-in displays until the home page has opened.
	loadingOverlay.set(false);

	void refreshWallet();
	void refreshCartCount();
	await openLinkedSerie();
	isGiftPending = (await findWelcomeGift()) || isGiftPending;
	const isOnOffer = isGiftPending && !get(logged) && get(welcomeBonus).eligible;
	if (isOnOffer && page.route.id === '/home' && !isCovered(page.state)) {
		isGiftPending = false;
		offerGift();
	}
	await maybeAskStoreReview();
}

/**
 * Opens the series of a deep link (`/home?pathName=…`), and removes the parameter so that it opens only
 * once.
 */
async function openLinkedSerie(): Promise<void> {
	const pathName = getQueryParam('pathName');
	if (!pathName) return;
	syncQueryParams({ pathName: '' });
	await openSerie(pathName);
}
