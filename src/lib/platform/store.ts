import { getAppId } from './app.ts';
import { getPlatform } from './device.ts';

/** Leads to the new version of the app: in the phone's store, or by loading the page anew. */
export async function openStoreListing(appleId: string): Promise<void> {
	const platform = getPlatform();
	if (platform === 'web') location.reload();
	else if (platform === 'ios') location.href = `itms-apps://apps.apple.com/app/id${appleId}`;
	else location.href = `market://details?id=${await getAppId()}`;
}
