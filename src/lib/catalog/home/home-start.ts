import { page } from '$app/state';

import { getQueryParam, syncQueryParams } from '#lib/core/query.ts';
import { refreshCartCount, refreshWallet } from '#lib/core/api/shop.ts';
import { loadingOverlay } from '#lib/core/stores.ts';
import { findWelcomeGift } from '#lib/core/welcome-gift.ts';
import { isPopupOpen, openSerie } from '#lib/core/open-serie.ts';
import { maybeAskStoreReview } from './store-review.ts';

/** What is decided each time the home page opens. */
export async function startHome({ offerGift }: { offerGift: () => void }): Promise<void> {
	// A sign-in that led here ends with it.
	loadingOverlay.set(false);

	void refreshWallet();
	void refreshCartCount();
	await openLinkedSerie();
	// Whoever is looking at something already isn't interrupted.
	if ((await findWelcomeGift()) && !isPopupOpen(page.state)) offerGift();
	await maybeAskStoreReview();
}

/** The address can name a series to open over the page, once. */
async function openLinkedSerie(): Promise<void> {
	const pathName = getQueryParam('pathName');
	if (!pathName) return;
	syncQueryParams({ pathName: '' });
	await openSerie(pathName);
}
