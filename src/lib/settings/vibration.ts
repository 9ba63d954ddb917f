import { get } from 'svelte/store';
import { lightImpact } from '#lib/core/haptics.ts';
import { savePreference } from '#lib/core/preferences.ts';
import { profileSettings } from '#lib/core/stores.ts';

/** A choice for this device: the service never learns of it. */
export function toggleVibration(): void {
	profileSettings.update((settings) => ({ ...settings, vibration: !settings.vibration }));
	lightImpact();
	void savePreference('profileSettings', get(profileSettings));
}
