import { get } from 'svelte/store';
import { PUBLIC_WEB_HOST } from '#lib/core/config.ts';
import { writeClipboard } from '#lib/core/helpers.ts';
import { t } from '#lib/core/i18n/i18n.ts';
import type { SerieSummary } from '#lib/core/records.ts';
import { titleOf } from '#lib/core/series.ts';
import { showNotice } from '#lib/core/notice.ts';
import { isNative } from '#lib/platform/device.ts';
import { openShareSheet } from '#lib/platform/share.ts';

/** By the phone's share sheet; where there is none, the link is copied. */
export async function shareSerie({ pathName, title }: SerieSummary): Promise<void> {
	const heading = get(t)('common.share.title');
	const url = `https://${PUBLIC_WEB_HOST}/serie/${encodeURIComponent(pathName)}`;
	if (isNative() || 'share' in navigator) {
		const text = get(t)('common.share.mobile', { serieTitle: titleOf(title) });
		await openShareSheet({ dialogTitle: heading, title: heading, text, url });
	} else if (!(await writeClipboard({ content: url }))) {
		showNotice(get(t)('common.link_copied'));
	}
}
