import { get } from 'svelte/store';
import { isNative } from '../platform/device.ts';
import { openShareSheet } from '../platform/share.ts';
import { company } from './company.ts';
import { writeClipboard } from './helpers.ts';
import { t } from './i18n/i18n.ts';
import { showGenericError, showNotice } from './notice.ts';

/** Opens the phone's share sheet for a page of the app. Copies the link where there is no share sheet. */
export async function shareLink(text: string, path: string): Promise<void> {
	const title = get(t)('common.share.title');
	const url = company.site + path;
	if (isNative() || 'share' in navigator) {
		await openShareSheet({ dialogTitle: title, title, text, url });
	} else {
		await copyText(url, 'common.link_copied');
	}
}

/** Copies a text to the clipboard and shows whether it worked. Returns true on success. */
export async function copyText(content: string, success = 'common.text_copied'): Promise<boolean> {
	const failed = await writeClipboard({ content });
	if (failed) showGenericError();
	else showNotice(get(t)(success));
	return !failed;
}
