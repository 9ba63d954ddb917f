import { Clipboard } from '@capacitor/clipboard';
import { Share, type ShareOptions } from '@capacitor/share';

/** The phone's own share sheet; false when there is none or the user left it. */
export async function openShareSheet(content: ShareOptions): Promise<boolean> {
	try {
		await Share.share(content);
		return true;
	} catch {
		return false;
	}
}

export { Clipboard as clipboard };
