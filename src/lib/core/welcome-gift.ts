import { get } from 'svelte/store';
import { checkSupplies } from './api/accounts.ts';
import { deviceInfo, logged, welcomeBonus } from './stores.ts';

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
