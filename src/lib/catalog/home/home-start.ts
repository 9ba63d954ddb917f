import { get } from 'svelte/store';
import { goto } from '$app/navigation';
import { getQueryParam, syncQueryParams } from '#lib/core/query.ts';
import { checkSupplies } from '#lib/core/api/accounts.ts';
import { refreshCartCount, refreshWallet } from '#lib/core/api/shop.ts';
import { ONBOARDING_DATA_PATH, readDataJson, writeDataFile } from '#lib/core/files.ts';
import { deviceInfo, loadingOverlay, logged, user, welcomeBonus } from '#lib/core/stores.ts';
import { openSerie } from '#lib/core/open-serie.ts';
import { maybeAskStoreReview } from './store-review.ts';

/** Without its screens there is nothing to go through. */
const hasOnboarding = Object.keys(import.meta.glob('/src/lib/**/OnboardingPage.svelte')).length > 0;

/** What is decided each time the home page opens. */
export async function startHome({ offerGift }: { offerGift: () => void }): Promise<void> {
	const isNew = await needsOnboarding();
	// A sign-in that led here ends with it.
	loadingOverlay.set(false);
	if (isNew) return goto('/onboarding', { replace: true });

	void refreshWallet();
	void refreshCartCount();
	await openLinkedSerie();
	if (await isGiftWaiting()) offerGift();
	await maybeAskStoreReview();
}

/** Whoever is signed in has no need of it, now or later. */
async function needsOnboarding(): Promise<boolean> {
	if (!hasOnboarding || (await readDataJson(ONBOARDING_DATA_PATH))) return false;
	if (Object.keys(get(user)).length === 0) return true;
	await writeDataFile(ONBOARDING_DATA_PATH, { onboardingDone: true });
	return false;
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
