/** Tells the app, before it starts, that this device isn't new to it: nothing introduces itself. */
export function skipIntroduction() {
	// The page may be none of the app's.
	if (!location.protocol.startsWith('http')) return;
	localStorage['CapacitorStorage.dontShowAnymore'] ??= '["popupPromoVovuridRegistration"]';
	const request = indexedDB.open('files', 1);
	request.onupgradeneeded = () => {
		request.result.createObjectStore('names');
		const contents = request.result.createObjectStore('contents');
		contents.put('{"onboardingDone":true}', 'DATA/onboarding/onboarding.json');
		contents.put('{"lastVersionSeen":"01.09.00"}', 'DATA/updates/new_update.json');
	};
	request.onsuccess = () => request.result.close();
}
