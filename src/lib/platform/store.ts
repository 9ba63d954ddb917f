import { getAppId } from './app.ts';
import { getPlatform } from './device.ts';

/** Opens the app's store page to install an update; in a browser, reloads the app. */
export async function openStoreListing(appleId: string): Promise<void> {
	const platform = getPlatform();
	if (platform === 'web') location.reload();
	else if (platform === 'ios') location.href = `itms-apps://apps.apple.com/app/id${appleId}`;
	else location.href = `market://details?id=${await getAppId()}`;
}
