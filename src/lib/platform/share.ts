import { Clipboard } from '@capacitor/clipboard';
import { Share, type ShareOptions } from '@capacitor/share';

/** Returns false if there is no share sheet or the user cancels it. */
export async function openShareSheet(content: ShareOptions): Promise<boolean> {
	try {
		await Share.share(content);
		return true;
	} catch {
		return false;
	}
}

export { Clipboard as clipboard };
