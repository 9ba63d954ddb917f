import { get } from 'svelte/store';
import { checkSupplies, retrieveSupplies } from '../api/accounts.ts';
import { refreshWallet } from '../api/shop.ts';
import {
	deviceInfo,
	logged,
	rewardPopup,
	rewardPopupOpen,
	wallet,
	welcomeBonus
} from '../stores.ts';
import { UserFile } from '../saving/user-files.ts';

/**
 * Checks whether this device is eligible for a welcome gift. Returns true the first time a gift is found.
 */
export async function findWelcomeGift(): Promise<boolean> {
	if (get(logged) || Object.keys(get(welcomeBonus)).length > 0) return false;
	const fingerprint = get(deviceInfo)?.deviceId;
	if (!fingerprint) return false;
	const { data, error } = await checkSupplies({ fingerprint });
	if (error || !data.eligible) return false;
	welcomeBonus.set({ value: data.value, eligible: data.eligible });
	return true;
}

/** Pending gift of the signed-in user. `value` is unknown if the registration didn't show the offer. */
const pendingGift = () => new UserFile<{ value?: number }>('welcome gift', 'coins');

/** Claims the welcome gift for a new account, and tells the user if that has to be retried later. */
export async function claimWelcomeGift(): Promise<void> {
	await pendingGift().write({ value: get(welcomeBonus).value });
	if (!(await askOnce())) show('error');
}

export async function resumeWelcomeGift(): Promise<void> {
	const gift = await pendingGift().read();
	if (!gift) return;
	welcomeBonus.set(gift);
	await askOnce();
}

let asking: Promise<boolean> | undefined;
const askOnce = () => (asking ??= requestGift().finally(() => (asking = undefined)));

/** Returns false if there was no response. */
async function requestGift(): Promise<boolean> {
	const gift = pendingGift();
	const fingerprint = get(deviceInfo)?.deviceId ?? '';
	const before = (await refreshWallet()) ? get(wallet).total : Infinity;
	const { data, error } = await retrieveSupplies({ fingerprint, jwt: get(logged) });
	// The gift may have been granted although the response was lost; then the wallet has grown.
	const isGiven =
		(!error && data.eligible) || ((await refreshWallet()) && get(wallet).total > before);
	if (error && !isGiven) return false;
	void gift.delete();
	if (isGiven) {
		welcomeBonus.update((bonus) => ({ ...bonus, eligible: false }));
		void refreshWallet();
		show('congratulation');
	}
	return true;
}

function show(variant: 'congratulation' | 'error'): void {
	rewardPopup.set({ variant });
	rewardPopupOpen.set(true);
}
