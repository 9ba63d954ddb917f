import { get } from 'svelte/store';
import { getQueryParam, syncQueryParams } from '#lib/core/query.ts';
import { checkSupplies } from '#lib/core/api/accounts.ts';
import { refreshCartCount, refreshWallet } from '#lib/core/api/shop.ts';
import { deviceInfo, loadingOverlay, logged, welcomeBonus } from '#lib/core/stores.ts';
import { openSerie } from '#lib/core/open-serie.ts';
import { maybeAskStoreReview } from './store-review.ts';

/** What is decided each time the home page opens. */
export async function startHome({ offerGift }: { offerGift: () => void }): Promise<void> {
	// A sign-in that led here ends with it.
	loadingOverlay.set(false);

	void refreshWallet();
	void refreshCartCount();
	await openLinkedSerie();
	if (await isGiftWaiting()) offerGift();
	await maybeAskStoreReview();
}

/** The address can name a series to open over the page, once. */
async function openLinkedSerie(): Promise<void> {
	const pathName = getQueryParam('pathName');
	if (!pathName) return;
	syncQueryParams({ pathName: '' });
	await openSerie(pathName);
}

/** A new device has coins waiting for whoever registers on it. */
async function isGiftWaiting(): Promise<boolean> {
	if (get(logged) || Object.keys(get(welcomeBonus)).length > 0) return false;
	const fingerprint = get(deviceInfo)?.deviceId;
	if (!fingerprint) return false;
	const { data, error } = await checkSupplies({ fingerprint });
	if (error || !data.eligible) return false;
	welcomeBonus.set({ value: data.value, eligible: data.eligible });
	return true;
}
