import { get } from 'svelte/store';
import { isNative } from '../platform/device.ts';
import { openShareSheet } from '../platform/share.ts';
import { PUBLIC_WEB_HOST } from './config.ts';
import { writeClipboard } from './helpers.ts';
import { t } from './i18n/i18n.ts';
import { showNotice } from './notice.ts';

/** Passes on a page of the app by the phone's share sheet; where there is none, the link is copied. */
export async function shareLink(text: string, path: string): Promise<void> {
	const title = get(t)('common.share.title');
	const url = `https://${PUBLIC_WEB_HOST}${path}`;
	if (isNative() || 'share' in navigator) {
		await openShareSheet({ dialogTitle: title, title, text, url });
	} else if (!(await writeClipboard({ content: url }))) {
		showNotice(get(t)('common.link_copied'));
	}
}
