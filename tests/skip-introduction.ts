/**
 * Simulates a device on which the app has already displayed its introductions. Runs before the app
 * starts.
 */
export function skipIntroduction() {
	// Also runs on pages outside the app, which have no storage.
	if (!location.protocol.startsWith('http')) return;
	localStorage['CapacitorStorage.dontShowAnymore'] ??= '["popupPromoVovuridRegistration"]';
	const request = indexedDB.open('files', 1);
	request.onupgradeneeded = () => {
		request.result.createObjectStore('names');
		const contents = request.result.createObjectStore('contents');
		contents.put('{"onboardingDone":true}', 'DATA/onboarding/onboarding.json');
		// The app was updated since the user last saw its news.
		const updateRecord = '{"seenDate":"","lastVersionSeen":"01.09.00","opened":true}';
		contents.put(updateRecord, 'DATA/updates/new_update.json');
	};
	request.onsuccess = () => request.result.close();
}
