import { Preferences } from '@capacitor/preferences';

export { Preferences as preferenceStore };

/** Called when another browser tab changes or removes (null) the value. */
export function onPreferenceChange(key: string, callback: (value: string | null) => void): void {
	addEventListener('storage', (event) => {
		if (event.key === `CapacitorStorage.${key}`) callback(event.newValue);
	});
}
