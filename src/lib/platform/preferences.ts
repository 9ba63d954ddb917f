import { Preferences } from '@capacitor/preferences';

export { Preferences as preferenceStore };

/** Tells when another tab of the browser has changed a value, or removed it. */
export function onPreferenceChange(key: string, callback: (value: string | null) => void): void {
	addEventListener('storage', (event) => {
		if (event.key === `CapacitorStorage.${key}`) callback(event.newValue);
	});
}
