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

/** A new device has coins waiting for whoever registers on it. Tells when it is the first to know. */
export async function findWelcomeGift(): Promise<boolean> {
	if (get(logged) || Object.keys(get(welcomeBonus)).length > 0) return false;
	const fingerprint = get(deviceInfo)?.deviceId;
	if (!fingerprint) return false;
	const { data, error } = await checkSupplies({ fingerprint });
	if (error || !data.eligible) return false;
	welcomeBonus.set({ value: data.value, eligible: data.eligible });
	return true;
}

/** The signed-in user's, until the service has answered. Only guests are told how much it is. */
const owedGift = () => new UserFile<{ value?: number }>('welcome gift', 'coins');

/** Gives a new account the coins that wait for it, or says that they are still to come. */
export async function claimWelcomeGift(): Promise<void> {
	await owedGift().write({ value: get(welcomeBonus).value });
	if (!(await askOnce())) show('error');
}

export async function resumeWelcomeGift(): Promise<void> {
	const owed = await owedGift().read();
	if (!owed) return;
	welcomeBonus.set(owed);
	await askOnce();
}

let asking: Promise<boolean> | undefined;
const askOnce = () => (asking ??= askForGift().finally(() => (asking = undefined)));

/** Tells whether there was an answer. */
async function askForGift(): Promise<boolean> {
	const owed = owedGift();
	const fingerprint = get(deviceInfo)?.deviceId ?? '';
	const before = (await refreshWallet()) ? get(wallet).total : Infinity;
	const { data, error } = await retrieveSupplies({ fingerprint, jwt: get(logged) });
	// Its answer may have got lost: a browser that repeats the call hears that no gift is left.
	const isGiven =
		(!error && data.eligible) || ((await refreshWallet()) && get(wallet).total > before);
	if (error && !isGiven) return false;
	void owed.delete();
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
